/*
 * Publishes popup pages and trigger rules on the test's server, and follows them through a
 * player's game. Popups are requested directly from PopupTool or by game events that the published
 * rules.json maps to a popup. The tests then run frames until a screen or popup appears, and check
 * the order, the links and the moments at which nothing may show. Calls into the game need its
 * runtime entered, which Until does for its condition and the tests do with a using block.
 */
using Engine.Ui;
using Game.Account.Tutorials;
using Game.LiveOps.Pages;
using Game.LiveOps.Popups;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Promotion;
using Game.Screens.Rating;
using Game.Screens.Shop;
using Protos;

namespace Thicket.Tests;

/// <summary>The operator writes popups while server and game run.</summary>
public sealed class PopupRoadTests : AccountsTest
{
    [Theory]
    [InlineData("""{"useNativeRenderer": true}""", "NativeViewController")]
    [InlineData("{}", "PopupWebViewController")]
    public void A_popup_comes_at_home_leads_to_the_shop_and_the_next_one_waits_for_the_player_to_return(string settings, string view)
    {
        using var player = new PlayerProgram(Accounts, hostsMatches: true);
        CallAlways(player);
        Change(player, account =>
        {
            // The setting selects the renderer: true for useNativeRenderer gives the native view,
            // and an empty object the web view.
            account.Get<DataAbTests>().Data.Groups["LiveopsPopupTool"] = settings;
            account.Get<DataAbTests>().Touch();
        });
        Assert.Equal(view, player.Runtime.Get<AnalyticsEvents>().CurrentChosenRenderer);
        // The link to the shop closes nothing itself in this test; the player has to come back
        // from the shop before "news" may follow.
        Write("summer", """<html><body><a href="popuptool://shop" style="width: 50%; height: 50%">Shop</a><a href="popuptool://close">Close</a></body></html>""");
        // The service has not announced this picture, so the page loads it by its address.
        Write("news", $"""<html><body><img src="{Accounts.WebUrl}/files/popups/summer/en.html" style="position: absolute; width: 1%; height: 1%"><a href="popuptool://close">Close</a></body></html>""");
        var shown = new List<string>();
        var popups = player.Runtime.Get<PopupTool>();
        // The list keeps the ids in the order in which they were really shown, so its length tells
        // how far the player has come.
        popups.OnPopupShowSuccess += shown.Add;
        using (player.Runtime.Enter())
        {
            PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
            popups.UpdatePopupList(["summer", "news"]);
            // Both popups are requested at once, so "news" has to wait in the queue behind
            // "summer".
            popups.ShowPopup("summer", null);
            popups.ShowPopup("news", null);
        }

        // ComeHome runs again after each frame and presses back until the main menu is on top;
        // only the count decides when the wait ends.
        player.Until(() => ComeHome(player) && shown.Count == 1);
        player.Click<Button>(static button => button.GetComponentsInChildren<Text>().Any(static text => text.Value == "Shop"));
        player.Until(() => player.Top is ShopViewController);
        // Five seconds in the shop give "news" the chance to appear too early.
        player.Wait(5);
        Assert.Equal(["summer"], shown);

        player.Until(() => ComeHome(player) && shown.Count == 2);
        Assert.Equal(["summer", "news"], shown);

        // The home screen shows one popup per visit, so the next one waits until the player returns.
        using (player.Runtime.Enter())
        {
            // The request comes before the closing, so "summer" is already pending when the
            // current popup goes away.
            popups.ShowPopup("summer", null);
            popups.ClosePopup();
        }

        player.Wait(5);
        Assert.Equal(["summer", "news"], shown);
        Assert.True(popups.HasPendingPopups);
    }

    [Fact]
    public void A_popup_that_the_player_asks_for_opens_also_soon_after_the_last_interruption()
    {
        Write("coats", """<html><body><a href="popuptool://close">Close</a></body></html>""");
        // The event leads to a popup by ids: trigger 1 has a rule with action 1, whose payload
        // names "coats". The payload is itself JSON in a string, hence the escaped quotes.
        Publish("rules.json", """
            {
                "triggers": [{"id": 1, "event_name": "TriggerCollectionsMVP", "rules": [{"id": 1, "action": {"id": 1}}]}],
                "actions": [{"id": 1, "type": "liveops-popup", "payload": "{\"popupId\": \"coats\"}"}]
            }
            """);
        using var player = new PlayerProgram(Accounts, hostsMatches: true);
        var popups = player.Runtime.Get<PopupTool>();
        // The popup must be downloaded before the event fires, or the test would measure the
        // download instead of the turn.
        player.Until(() => ComeHome(player) && popups.IsPopupDownloaded("coats"));
        player.Wait(10);
        using (player.Runtime.Enter())
        {
            // Taking the turn right before opening the promotion makes the last interruption as
            // recent as possible.
            player.Runtime.Get<HomeCalls>().TakeTurn();
            new SkinCollectionPromotion().Open();
        }

        player.Wait(5);
        Assert.True(popups.IsShowing);
    }

    [Fact]
    public void The_question_how_players_like_the_game_can_be_a_popup()
    {
        Write("like", """<html><body><a href="popuptool://good_rating">Yes!</a><a href="popuptool://bad_rating">No</a></body></html>""");
        Publish("rules.json", """
            {
                "triggers": [{"id": 1, "event_name": "ShowRatingPopupQuestion", "rules": [{"id": 1, "action": {"id": 1}}]}],
                "actions": [{"id": 1, "type": "liveops-popup", "payload": "{\"popupId\": \"like\"}"}]
            }
            """);
        using var player = new PlayerProgram(Accounts, hostsMatches: true);
        Change(player, static account =>
        {
            // This group hands the rating question to the popup tool, and the rules below the
            // event ShowRatingPopupQuestion choose "like".
            account.AbTests.Data.Groups["rating_popup_from_liveops_tool"] = "true";
            account.AbTests.Touch();
        });
        var popups = player.Runtime.Get<PopupTool>();
        player.Until(() => ComeHome(player) && popups.IsPopupDownloaded("like"));
        player.Wait(10);
        using (player.Runtime.Enter())
        {
            player.Runtime.Get<PlayerPreferencesVolatile>().WonNewSkin = true;
            // The check must return true, which shows that the question was due, before the test
            // waits for its popup.
            Assert.True(player.Runtime.Get<RatingController>().CheckForRating("home"));
            player.Runtime.Get<HomeCalls>().TakeTurn();
        }

        player.Until(() => popups.IsShowing);
        player.Wait(1);
        // The link good_rating has to open the rating screen.
        player.Click<Button>(static button => button.GetComponentsInChildren<Text>().Any(static text => text.Value == "Yes!"));
        player.Until(() => player.Top is RatingViewController);
    }

    [Fact]
    public void No_popup_follows_the_player_into_a_match()
    {
        using var player = new PlayerProgram(Accounts, hostsMatches: true);
        Write("news", """<html><body><a href="popuptool://close">Close</a></body></html>""");
        var popups = player.Runtime.Get<PopupTool>();
        using (player.Runtime.Enter())
        {
            PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
            popups.UpdatePopupList(["news"]);
            popups.ShowPopup("news", null);
        }

        // The wait is for the canvas in the scene, so the match starts while a popup really
        // exists.
        player.Until(() => ComeHome(player) && player.Runtime.Scenes.FindFirst<PopupCanvas>().Exists());
        player.Play();
        // GameCore is static, but Until evaluates the condition inside this player's runtime.
        player.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        // Both the tool's state and the scene are checked, since a canvas could remain after the
        // tool considers the popup closed.
        Assert.False(popups.IsShowing);
        Assert.False(player.Runtime.Scenes.FindFirst<PopupCanvas>().Exists());
    }

    /// <summary>Closes a popup of the home screen itself, if there is one.</summary>
    private static bool ComeHome(PlayerProgram player)
    {
        // This enters no runtime itself, so it belongs inside a condition of Until. It also
        // presses back when no screen is on top, and returns true only so that it can precede the
        // real condition with &&.
        if (player.Top is not MainMenuController)
            player.Runtime.Get<SceneWireframe>().OnBackPressed();

        return true;
    }

    /// <summary>
    /// The popup's id is its folder: "summer" becomes popups/summer/en.html, so these pages exist
    /// in English only.
    /// </summary>
    private void Write(string popup, string page) => Publish($"popups/{popup}/en.html", page);
}
