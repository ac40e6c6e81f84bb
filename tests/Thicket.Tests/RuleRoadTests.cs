using System.Reflection;
using System.Text.Json.Nodes;
using Backend.RemoteActions;
using Engine.Desktop;
using Engine.Rendering;
using Game.Account.Characters;
using Game.Account.RemoteActions;
using Game.LiveOps.Popups;
using Game.LiveOps.RemoteActions;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Home;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Google.Protobuf.Reflection;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>The operator changes the rules for popups and offers while the game runs.</summary>
public sealed class RuleRoadTests : AccountsTest
{
    private const string Fox = "cat";

    private const string Rules = """
        {
            "triggers": [{"id": 1, "event_name": "PlayerEndMatch", "rules": [{"id": 1, "criteria": [{"id": 1}, {"id": 2}], "action": {"id": 900}}]}],
            "criteria": [{"id": 1, "operation": ["~player_char.selected.name", "$EQ", "cat"]}, {"id": 2, "operation": ["!counter.days.0.actions.900", "$EQ", "0"]}],
            "actions": [{"id": 900, "type": "ctx_chest"}]
        }
        """;

    [Fact]
    public void A_rule_that_is_written_while_the_game_runs_makes_its_offer_once_a_day_and_to_the_fox_alone()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Change(ann, static account =>
        {
            foreach (var animal in (ReadOnlySpan<string>)[Fox, "lion"])
                CharacterRules.Earn(account, animal, 1);

            CharacterRules.Select(account, "lion");
        });

        // Reminders for the trophy road would come before the offer.
        using (ann.Runtime.Enter())
            PlayerPreferences.DisableAllReminders();

        Publish("rules.json", Rules);
        ann.Wait(30);
        Assert.False(GetsOffer(ann));

        ann.Wait(() => Choose(Fox));
        Assert.True(GetsOffer(ann));
        Assert.False(GetsOffer(ann));
        ann.Restart();
        Assert.False(GetsOffer(ann));
    }

    /// <summary>This player is poor and has seen no feature yet, so every rule of the game applies.</summary>
    [Fact]
    public void However_much_there_is_to_say_a_player_is_called_at_most_once_after_a_match()
    {
        Publish("rules.json", File.ReadAllText(Path.Combine(ContentFolder.Find(), "web", "rules.json")));
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        CallAlways(ann);
        Change(ann, static account =>
        {
            (account.Player.Data.League, account.Player.Data.Trophies, account.Player.Data.MaxTrophies, account.Player.Data.Gold, account.Player.Data.Gems) = (3, 400, 400, 0, 100);
            account.Player.Touch();
        });
        using (ann.Runtime.Enter())
        {
            // The operator's popups have pictures, which need a canvas.
            DesktopCanvas.Install(Runtime.Current);
            Runtime.Current.Get<Screen>().Resize(1920, 1080);
            PlayerPreferences.DisableAllReminders();
            Runtime.Current.Get<MetagameCacheCollection>().PlayerCache.SetReachedNewLeague();
        }

        var calls = new List<string>();
        var popups = ann.Runtime.Get<PopupTool>();
        popups.OnPopupShowSuccess += calls.Add;
        for (int match = 0, left = 2; match < 15 && left > 0; match++)
        {
            // The home screen's own popups come first.
            if (calls.Contains("Contextual:ctx_gold"))
                left--;

            Play(ann);
            var before = calls.Count;
            for (var seconds = 0; seconds < 20; seconds++)
            {
                for (var frame = 0; frame < 60; frame++)
                {
                    // Pages load and render on other threads, in real time.
                    if (popups.IsShowing && calls.Count == before)
                        Thread.Sleep(10);

                    ann.Step();
                }

                if (ann.Top is MainMenuController)
                    continue;

                calls.Add(ann.Top is SpecialOfferPopupViewController { Model: { Kind: var kind, Offer: var offer } } ? $"{kind}:{offer}" : ann.Top!.GetType().Name);
                Close(ann);
            }

            Assert.True(calls.Count - before <= 1, string.Join(' ', calls));
        }

        Assert.Contains("Contextual:ctx_gold", calls);
    }

    [Fact]
    public void The_rules_that_come_with_the_game_name_what_is_there()
    {
        var web = Path.Combine(ContentFolder.Find(), "web");
        var rules = ApiConfig.Parse(File.ReadAllText(Path.Combine(web, "rules.json")));
        Assert.True(rules.ListRules().Count() >= 10);

        string[] offers = [.. LocalMetagame.Offers.Bundles.Where(static bundle => bundle.IsOnDemand).Select(static bundle => bundle.Kind)];
        Assert.All(rules.Actions.Values, action => Assert.True(
            action.Type == "liveops-popup" ? Directory.Exists(Path.Combine(web, "popups", (string)JsonNode.Parse(action.Payload!)!["popupId"]!)) : offers.Contains(action.Type), $"{action}"));

        // With a mistyped name, a rule would silently never apply, or always.
        string[] events =
        [
            .. typeof(MainMenuController).Assembly.GetTypes().Select(static type => type.GetCustomAttribute<AnalyticsEventAttribute>()?.Name).OfType<string>(),
            "popuptool:impression-requested",
        ];
        Assert.Empty(rules.Triggers.Keys.Concat(rules.Criteria.Values.SelectMany(static operation => operation).Select(CriteriaFieldFetcher.FindCountedEvent).OfType<string>()).Except(events));
    }

    /// <summary>If one of them were missing, the server would report a valid setting as a mistake.</summary>
    [Fact]
    public void The_server_knows_each_switch_of_the_rules()
    {
        AssertSame(typeof(RCConfig), RuleSwitches.Descriptor);
        AssertSame(typeof(AnalyticsSettings), RuleAnalytics.Descriptor);

        static void AssertSame(Type known, MessageDescriptor told) => Assert.Equal(
            known.GetProperties().Select(static property => property.Name).Order(StringComparer.OrdinalIgnoreCase),
            told.Fields.InDeclarationOrder().Select(static field => field.JsonName).Order(StringComparer.OrdinalIgnoreCase),
            StringComparer.OrdinalIgnoreCase);
    }

    private static void Play(PlayerProgram player)
    {
        player.Play();
        player.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        player.LeaveMatch();
        player.Press("ExitGamePlay");
        player.WaitForHome();
    }

    /// <summary>Closes the topmost screen. An offer for a limited time asks the player to confirm that.</summary>
    private static void Close(PlayerProgram player)
    {
        // Some popups cannot be closed in their first moment, since the tap may have been meant for something else.
        player.Wait(1);
        player.GoBack();
        player.Wait(1);
        if (player.Top is GenericPopupViewController)
            player.Press("PressRight");

        player.Wait(1);
    }

    private static Task Choose(string animal) => Runtime.Current.Get<MetagamePlayerClient>().ChangePlayerChar(animal);

    /// <summary>Plays a match, returns home, and closes all popups there; returns whether one of them was an offer.</summary>
    private static bool GetsOffer(PlayerProgram player)
    {
        Play(player);
        for (var visit = 0; visit < 8; visit++)
        {
            player.Wait(2);
            if (player.Top is SpecialOfferPopupViewController { Model.Kind: SpecialOfferKind.Contextual })
            {
                Close(player);
                return true;
            }

            if (player.Top is not MainMenuController)
            {
                player.GoBack();
                continue;
            }

            player.Open<ShopViewController>();
            player.Wait(1);
            player.GoBack();
        }

        return false;
    }
}
