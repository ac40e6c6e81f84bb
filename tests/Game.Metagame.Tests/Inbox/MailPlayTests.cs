/*
 * Redeems a code and claims the gift from the letter it brings, checking that neither works twice
 * and that both sides agree on the account afterwards.
 */
using Backend.Hosting;
using Game.Metagame.Inbox;
using Game.Metagame.Players;
using Protos;

namespace Game.Metagame.Tests.Inbox;

public sealed partial class MailPlayTests : BothSidesTest
{
    [Dependency] private static partial AccountMailbox Mailbox { get; }
    [Dependency] private static partial MetagameRedeemClient Codes { get; }

    [Fact]
    public void A_code_brings_a_letter_whose_present_is_there_once_on_both_sides()
    {
        Login();
        Assert.Equal(0, Mailbox.UnreadCount);
        // FindCode gives null for this one, which makes it unknown; a known code is refused the
        // second time.
        Assert.False(Wait(Codes.RedeemCode("BEAVERS")));
        Assert.True(Wait(Codes.RedeemCode("OTTERS")));
        Assert.False(Wait(Codes.RedeemCode("OTTERS")));
        // The letter isn't part of the answer to the code, so the test waits until it arrives.
        Until(() => Mailbox.UnreadCount == 1);

        // The gems are noted before the claim, so both later checks measure the same gain of 50.
        var (letter, gems) = (Mailbox.Claims[0], Caches.PlayerCache.Gems);
        Assert.Single(Wait(Mailbox.Claim(letter)).Rewards);
        Assert.Equal((0, gems + 50), (Mailbox.UnreadCount, Caches.PlayerCache.Gems));
        // Claiming again succeeds but brings nothing.
        Assert.Empty(Wait(Mailbox.Claim(letter)).Rewards);
        Assert.Equal(gems + 50, Caches.PlayerCache.Gems);
        Agree();
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        FindCode = static code => code == "OTTERS" ? new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 50 } } } : null,
    };
}
