using Engine.Input;
using Engine.Ui;
using Game.Account.Routes;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Settings;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Players;

public sealed class NameRequestTests : ScreenTest
{
    private const string ChangeName = "metagame.playerHandler.changeName";

    [Fact]
    public void A_name_is_paid_once_it_is_the_players()
    {
        Open<SettingsViewController>();
        Tap("rename");
        var answers = new Queue<string>(["QOR-422", QuenzaCodes.Ok]);
        Answer(ChangeName, _ => answers.Dequeue() is QuenzaCodes.Ok ? new DefaultAnswer { Code = QuenzaCodes.Ok } : throw new RequestException("QOR-422"));
        Write("name", " Ann! ");
        Tap("50");
        On<NameRequestConfirmationViewController>();
        See("Ann", "50");

        Tap("50");
        See("You can't have this name. How about another one?");
        Assert.Equal(350, Account.Wallet.Gems);

        Tap("50");
        Assert.Equal(("Ann", 300, 2u), (Account.Player.Data.Name, Account.Wallet.Gems, Account.Player.Data.ChangeNameCount));
    }

    [Theory]
    [InlineData("   ", null)]
    [InlineData("勇敢的小狮子", "That's already your name")]
    [InlineData("sh1t 7", "You can't have this name. How about another one?")]
    public void What_cannot_be_is_said_before_anybody_is_asked(string name, string? reason)
    {
        Open<NameRequestViewController>();
        Write("name", name);
        Assert.Equal(reason != null, CanTap("pay"));
        if (reason != null)
        {
            Tap("pay");
            On<NameRequestViewController>();
            See(reason);
        }
    }

    /// <summary>While the player types, the first press of the back key only ends the typing.</summary>
    [Fact]
    public void One_key_leads_back_from_a_question_that_nobody_answers()
    {
        Open<SettingsViewController>();
        Tap("rename");
        GoBack();
        On<SettingsViewController>();
        Tap("rename");
        Runtime.Get<InputState>().TypeText("Ann");
        Wait(0.1);
        GoBack();
        On<NameRequestViewController>();
        GoBack();
        On<SettingsViewController>();
    }

    [Fact]
    public void Whoever_types_at_once_writes_another_name()
    {
        Open<SettingsViewController>();
        Tap("rename");
        Runtime.Get<InputState>().TypeText("A");
        Runtime.Get<InputState>().TypeText("nn");
        Wait(0.1);
        Assert.Equal("Ann", On<NameRequestViewController>().NewName);
    }

    [Fact]
    public void Who_has_too_few_gems_can_get_them_on_the_way()
    {
        Open<SettingsViewController>();
        Tap("rename");
        Account.Wallet.SpendGems(340);
        Write("name", "Ann");
        Tap("pay");
        On<OfferCurrencyPopupViewController>();
        GoBack();
        Assert.Equal("Ann", On<NameRequestViewController>().NewName);

        Tap("pay");
        Account.Wallet.EarnGems(40);
        GoBack();
        On<NameRequestConfirmationViewController>();
        See("Ann", "50");
    }

    [Fact]
    public void Who_has_never_had_a_name_gets_a_proposal_and_has_to_choose()
    {
        PlayerPreferences.ShouldRequestPlayerName = true;
        Open<SettingsViewController>();
        Runtime.Get<Screens>().Open<NameRequestViewController>(new NameRequest(UseRandomName: true, CanClose: false));
        Wait(1);
        Answer(ChangeName, static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Account.Player.Data.ChangeNameCount = 0;
        Account.Player.Touch();
        GoBack();
        Assert.Matches("^Player [0-9]{5}$", On<NameRequestViewController>().NewName);

        Tap("Free");
        Tap("Free");
        Assert.Matches("^Player [0-9]{5}$", Account.Player.Data.Name);
        Assert.False(PlayerPreferences.ShouldRequestPlayerName);
    }

    [Fact]
    public void A_proposal_goes_at_the_first_tap()
    {
        var canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        var request = Make<PlayerNameRequestView>();
        request.SceneObject.SetParent(canvas.SceneObject, keepWorldPose: false);
        request.AskPlayerName("Player 12345");
        Wait(0.1);
        Tap("field");
        Runtime.Get<InputState>().TypeText("Ann-Marie the 2nd");
        Assert.Equal("AnnMarie the", request.InputName);
    }

    [Fact]
    public void A_proposal_goes_with_the_first_letter_and_what_was_typed_stays()
    {
        var canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        var request = Make<PlayerNameRequestView>();
        request.SceneObject.SetParent(canvas.SceneObject, keepWorldPose: false);
        request.AskPlayerName("Player 12345");
        request.FocusInputField();
        Wait(0.1);
        Assert.Equal("Player 12345", request.InputName);
        Runtime.Get<InputState>().TypeText("Ann");
        Wait(0.1);
        Tap("field");
        Assert.Equal("Ann", request.InputName);
    }
}
