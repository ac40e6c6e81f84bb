/*
 * Taps the same button in the inbox under three answers of the sample server: a failure, a present
 * of 50 gems and a present of a character. The test class registers itself as an analytics logger,
 * so the page's own reports fill _opened and show which mail each tap was about.
 */
using Game.Account.Routes;
using Game.Platform.Reporting;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Inbox;

public sealed class InboxTests : ScreenTest, IAnalyticsLogger
{
    private const string Route = "metagame.playerHandler.claimReward";

    private readonly List<string> _opened = [];

    [Fact]
    public void A_present_leaves_the_mail_once_the_server_has_given_it()
    {
        Open<InboxViewController>();
        Runtime.Get<GameAnalytics>().AddLogger(this);
        var server = Runtime.Get<SampleServer>();
        server.Answer(Route, static _ => throw new RequestException(QuenzaCodes.Unknown));
        Tap("Take it");
        See("That didn't work. Please try again.");

        server.Answer(Route, static _ => new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 50 } } });
        Tap("Take it");
        Wait(2);
        // The type "hard" ends up in the wallet as Gems.
        Assert.Equal(50, Account.Wallet.Gems);
        Assert.DoesNotContain("Your code was a good one!", Texts);
        See("A present for you!");

        server.Answer(Route, static _ => new RewardList { Rewards = { new Reward { Category = RewardCategory.Character, Type = "fox", Amount = 1 } } });
        Tap("Take it");
        WaitFor<RewardViewController>();
        // The failed claim leaves the first mail in place, so the second tap reports it again. The
        // third tap reaches the second mail, because the successful claim has removed the first.
        Assert.Equal(["ClaimID - 1", "ClaimID - 1", "ClaimID - 2"], _opened);
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId == "Interface_OpenNews")
            _opened.Add(parameters["NewsId"]);
    }
}
