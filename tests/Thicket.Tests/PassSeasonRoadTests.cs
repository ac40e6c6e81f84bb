/*
 * Puts an account into the state of a battle pass that is over, and claims the leftover rewards
 * through the inbox. The test edits the account on the server, finds a single claim in the
 * mailbox, opens the personal mail, clicks the claim button and sits through the ceremony. A
 * restart then compares what the player owns with the server's state.
 */
using Game.Account.BattlePass;
using Game.LiveOps.Inbox;
using Game.Metagame.Inbox;
using Game.Screens.Inbox;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Tests;

/// <summary>A player returns after a season, in which they reached all tiers of the battle pass and claimed nothing.</summary>
public sealed class PassSeasonRoadTests : AccountsTest
{
    private const int MostPoints = 10_000;

    /// <summary>The longest time for the ceremony in seconds; it has 22 chests.</summary>
    private const int LongestCeremony = 600;

    [Fact]
    public void All_that_he_had_reached_waits_in_one_letter_and_is_his_once()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Change(ann, static account =>
        {
            var pass = BattlePassRules.Find(account)!;
            (pass.BattlePassId, pass.Score) = ("last", MostPoints);
            account.BattlePassRoad.Touch();
            // The subscription outlasts the pass by one, so it was still active when the pass
            // ended.
            account.Subscription.Replace(new Subscription { ExpiresAt = pass.EndsAt + 1 });
        });

        var (gold, gems) = (ann.Account.Wallet.Gold, ann.Account.Wallet.Gems);
        Assert.Single(ann.Runtime.Get<AccountMailbox>().Claims);
        using (ann.Runtime.Enter())
            InboxViewController.Visit(MailCategory.Personal).Forget();

        ann.Click<PrimaryButton>(static button => button.Key == "mail_claim");
        // SeeRewards makes up to ten rounds per second of limit, here 6000, and fails unless the
        // inbox is on top afterwards.
        ann.SeeRewards<InboxViewController>(seconds: LongestCeremony);

        Assert.True(ann.Account.Wallet.Gold > gold && ann.Account.Wallet.Gems > gems);
        var wealth = Describe(ann);
        // Restart waits for open requests and reloads the server's state, so equal texts show that
        // the server granted the same rewards once.
        ann.Restart();
        Assert.Equal(wealth, Describe(ann));
        Assert.Empty(ann.Runtime.Get<AccountMailbox>().Claims);
    }

    private static string Describe(PlayerProgram player) =>
        $"{player.Account.Wallet.Gold} {player.Account.Wallet.Gems} {player.Account.Inventory.Data} {player.Account.Items.Data} {player.Account.Stickers.Data}";
}
