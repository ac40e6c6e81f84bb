/*
 * Spins a wheel for which the player has a stock of tickets, and checks that each spin costs one
 * ticket and pays one prize. Prepare and Furnish agree on the group and wheel ids, so that the
 * tickets fit the plan. Play notes the deed "spin" before the press and finishes it once the win
 * shows; otherwise the deed stays open. Count then reads gold and tickets for Notes.Check, which
 * lets CanLead judge an open spin.
 */
using Backend.SpinWheels;
using Game.Account;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.LiveOps;
using Game.Screens.Rewards;
using Game.Screens.SpinWheels;
using Thicket.Tests;

namespace Benchmarks.Games;

/// <summary>A wheel of fortune, and hundreds of tickets for it.</summary>
internal sealed class WheelCrash : ICrashGame
{
    private const int Tickets = 1000;
    private const string Group = "1", Wheel = "11";

    /// <summary>No sum of two prizes equals another prize, so that the balance shows which prizes were received.</summary>
    private static readonly int[] Prizes = [10, 21, 43, 87];

    public string Name => "wheel";

    public void Prepare(DirectoryInfo server)
    {
        // Equal weights make each of the four prizes as likely as the others.
        var wedges = string.Join(',', Prizes.Select(static prize => $$"""{"reward": {"category": "coins", "quantity": {{prize}} }, "weight": 1}"""));
        var plan = $$"""{"groups": [{"free_ticket_hours": 1000000, "wheels": {"id": "{{Group}}", "manual": true, "wheels": [{"id": "{{Wheel}}", "type": "WHEEL_TYPE_FREE", "wedges": [{{wedges}}]}]} }]}""";
        File.WriteAllText(Path.Combine(server.CreateSubdirectory("web").FullName, SpinWheelBook.File), plan);
    }

    public void Furnish(PlayerAccount account)
    {
        // The tickets get the distinct ids "0" to "999".
        account.Get<SpinWheelsRecord>().Data.Tickets.Add(Enumerable.Range(0, Tickets).Select(static number => new WheelTicket { Id = $"{number}", GroupId = Group, WheelId = Wheel }));
        account.Get<SpinWheelsRecord>().Touch();
    }

    public Dictionary<string, long> Count(PlayerProgram player)
    {
        // The program may still be requesting the result of the last spin.
        player.Until(() => player.Runtime.Get<InFlight>().Things.Count == 0);

        // If the player has not seen a prize, home shows it again; the account already contains it.
        if (PlayerPreferences.HasPendingLiveopsSpinReward)
        {
            // The gold is remembered first, to prove that showing the prize does not pay it a
            // second time.
            var (prize, gold) = (PlayerPreferences.PendingLiveopsSpinReward!.Amount, player.Account.Wallet.Gold);
            SeePrize(player);
            Assert.Equal(gold, player.Account.Wallet.Gold);
            Assert.Contains((int)prize, Prizes);
        }

        var wheels = player.Runtime.Get<LiveOpsModulesProvider>().GetSpinWheelModule()!;
        // The wheels must be fetched before their tickets are counted. Single below also demands
        // exactly one passive wheel, as the plan has.
        player.Wait(wheels.GetWheels);
        return new() { ["gold"] = player.Account.Wallet.Gold, ["tickets"] = wheels.PassiveWheels!.Single().FreeWheel!.Tickets.Count };
    }

    public void Play(PlayerProgram player, Notes notes)
    {
        var gold = player.Account.Wallet.Gold;
        using (player.Runtime.Enter())
            player.Runtime.Get<LiveOpsModulesProvider>().GetSpinWheelModule()!.ShowPassiveWheel(Group).Forget();

        player.Until(() => player.Top is LiveOpsSpinWheelViewController);
        notes.Try("spin");
        player.Press("Press");
        // Ends when the win is known, when the wheel stops without one, or when another screen is
        // on top.
        player.Until(() => player.Top is not LiveOpsSpinWheelViewController { IsSpinning: true, HasWon: false });
        if (player.Top is LiveOpsSpinWheelViewController { HasWon: true } wheel)
        {
            var prize = wheel.Prize!.Rewards.GetGoldRewards();
            Assert.Equal(gold + prize, player.Account.Wallet.Gold);
            // The account already contains the prize here, so the notes are closed before the
            // reward screen; a crash during that screen then leaves no open deed.
            notes.Finish(("gold", prize), ("tickets", -1));
            SeePrize(player);
        }
        else
            player.GoBack();

        player.Until(() => player.IsAtHome && player.Top is not LiveOpsSpinWheelViewController);
    }

    /// <summary>
    /// The deed is ignored, as "spin" is the only one Play writes. Going from 500 gold and 1000
    /// tickets to 543 and 999 fits; 531 gold does not, because 31 is two prizes.
    /// </summary>
    public bool CanLead(string deed, Dictionary<string, long> before, Dictionary<string, long> after) =>
        after["tickets"] == before["tickets"] - 1 && Prizes.Contains((int)(after["gold"] - before["gold"]));

    private static void SeePrize(PlayerProgram player)
    {
        player.Until(() => player.Top is RewardViewController);
        player.Until(() =>
        {
            player.TapScreen();
            return player.Top is not RewardViewController;
        });
    }
}
