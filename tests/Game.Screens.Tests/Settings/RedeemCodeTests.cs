/*
 * Checks how gift codes are redeemed from the settings screen. The class registers itself as an
 * analytics logger, so each test can compare what the player sees with what was reported. Answers
 * to the redeem route are set by the tests: at once, late through a TaskCompletionSource, or as a
 * failure. The two lists start empty for each test, because xUnit creates a new instance per test
 * method.
 */
using Engine.Input;
using Game.Account.Routes;
using Game.Platform.Reporting;
using Game.Screens.Settings;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Settings;

public sealed class RedeemCodeTests : ScreenTest, IAnalyticsLogger
{
    private const string Route = "metagame.redeemCodeHandler.redeemCode";
    private const string Success = "That worked! Your gift is in the mail.";
    private const string Failure = "That didn't work. A typo, already used, or too many tries?";

    private readonly List<string> _asked = [];
    private readonly List<string> _reports = [];

    public RedeemCodeTests() => Runtime.Get<GameAnalytics>().AddLogger(this);

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        // Other events pass through here too and are ignored. An entry reads like "OTTE False":
        // the code in capitals, then the outcome.
        if (eventId == "EnteredRedeemCode")
            _reports.Add($"{parameters["code"]} {parameters["success"]}");
    }

    [Fact]
    public void Codes_are_redeemed_one_after_the_other()
    {
        Open<SettingsViewController>();
        Tap("code");
        Answer(Route, args =>
        {
            _asked.Add(((RedeemCodeArgs)args).Code);
            // OTTERS is the one code that is accepted; the exception makes FOXES fail. OTTE must
            // not appear in _asked at all.
            return _asked[^1] == "OTTERS" ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.NotFound);
        });
        Assert.False(CanTap("redeem"));

        // A code that is too short is refused without asking the server.
        Write("code", "otte");
        Tap("redeem");
        See(Failure, "OTTE");

        Write("code", "foxes");
        Tap("redeem");
        See(Failure, "FOXES");

        Write("code", " otters ");
        Tap("redeem");
        See(Success);
        Assert.Equal("", On<RedeemCodePopupViewController>().Code);
        Assert.Equal(["FOXES", "OTTERS"], _asked);
        Assert.Equal(["OTTE False", "FOXES False", "OTTERS True"], _reports);
    }

    [Fact]
    public void A_code_is_sent_once_however_long_the_server_takes()
    {
        var late = new TaskCompletionSource<IMessage>();
        Open<SettingsViewController>();
        Tap("code");
        Answer(Route, late.Task);
        Write("code", "otters");
        Tap("redeem");
        // Enter is a second way to send the code, so it must be blocked while the first request is
        // open, just like the button.
        Runtime.Get<InputState>().SetKey(Key.Enter, isDown: true);
        Wait(0.5);
        Assert.False(CanTap("redeem"));

        // Opening the popup again does not allow a second request, either.
        GoBack();
        On<SettingsViewController>();
        Tap("code");
        Write("code", "otters");
        Assert.False(CanTap("redeem"));

        late.SetResult(new DefaultAnswer());
        Wait(0.5);
        See(Success);
        Assert.True(CanTap("redeem"));
        Assert.Equal(["OTTERS True"], _reports);
    }

    [Fact]
    public void A_lost_connection_leaves_the_code_for_another_try()
    {
        var lost = new TaskCompletionSource<IMessage>();
        Open<SettingsViewController>();
        Tap("code");
        Answer(Route, lost.Task);
        Write("code", "otters");
        Tap("redeem");
        lost.SetException(new RequestException(QuenzaCodes.Timeout));
        Wait(0.5);
        See(Failure, "OTTERS");
        Assert.True(CanTap("redeem"));
    }

    [Fact]
    public void Codes_can_be_switched_off()
    {
        Open<SettingsViewController>();
        Assert.True(Shows("code"));
        // The group is changed in place, so Touch must follow before the open screen is expected
        // to hide the button.
        Account.AbTests.Data.Groups["redeem_code_enabled"] = "false";
        Account.AbTests.Touch();
        Wait(0.1);
        Assert.False(Shows("code"));
    }
}
