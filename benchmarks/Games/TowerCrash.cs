/*
 * Plays the tower through its real screens and predicts what each paid step may do to the account.
 * Prepare writes a plan from the same constants that CanLead checks, so a price or prize changed
 * there stays consistent in both. Play picks a button from the state of the view, and Do brackets
 * each press with notes.Try and notes.Finish. When Do does not see a result, the deed stays open
 * in the notes, and Notes.Check later asks CanLead whether the difference fits. Read supplies the
 * snapshot for all of this, so its keys must match the names in CanLead.
 */
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.TowerOfFortune;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.TowerOfFortune;
using Protos;
using Thicket.Tests;

namespace Benchmarks.Games;

/// <summary>A small tower with a guard on most floors, and enough gems to pay the guards for weeks.</summary>
internal sealed class TowerCrash : ICrashGame
{
    /// <summary>
    /// Without ransoms, 100,000 gems pay for more than 14,000 entries at 7 gems each.
    /// </summary>
    private const int Entry = 7, Ransom = 3, Gems = 100_000;

    /// <summary>No sum of two prizes equals another prize, so that the balance shows which prizes were received.</summary>
    private static readonly int[] Prizes = [10, 21, 43, 87, 1000];

    /// <summary>
    /// These are names of buttons to press; FindDoor returns an index into this array.
    /// </summary>
    private static readonly string[] Doors = ["OpenFirst", "OpenSecond", "OpenThird", "OpenFourth"];

    public string Name => "tower";

    public void Prepare(DirectoryInfo server)
    {
        // The last prize, 1000, goes only into announcedPrizes; the other four become the rewards
        // of the floors.
        var prizes = string.Join(',', Prizes[..^1].Select(Write));
        File.WriteAllText(Path.Combine(server.FullName, "TowerPlan.json"), $$"""
            {"hours": 1000000, "entryHours": 1000000, "stages": [{"floors": 4, "rewards": [{{prizes}}] }], "tower": {
              "numberOfFloors": 4, "minLeague": 1, "entryCosts": [{"list": [{"type": "hardcurrency", "amount": {{Entry}} }]}], "continueCosts": [{"type": "hardcurrency", "amount": {{Ransom}} }],
              "floorData": [{"guardProbability": 0.4}, {"guardProbability": 0.4}, {"guardProbability": 0}], "announcedPrizes": [{{Write(Prizes[^1])}}] } }
            """);

        static string Write(int gold) => $$"""{"category": "currency", "type": "soft", "amount": {{gold}} }""";
    }

    public void Furnish(PlayerAccount account)
    {
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.Wallet.EarnGems(Gems);
    }

    public Dictionary<string, long> Count(PlayerProgram player)
    {
        // The server may have just been killed during an earlier action.
        var provider = player.Runtime.Get<TowerOfFortuneProvider>();
        // WhenAny hands back the finished update without throwing its exception, so a failed
        // request only leads to another attempt in the next frame. The loop ends only with a
        // successful update, so Read does not use a status from before the crash.
        player.Wait(async () =>
        {
            while (!(await Task.WhenAny(provider.Update())).IsCompletedSuccessfully)
                await GameTask.NextFrame();
        });
        return Read(player);
    }

    public void Play(PlayerProgram player, Notes notes)
    {
        player.Open<TowerOfFortuneViewController>();
        var view = (TowerOfFortuneView)player.Top!.View()!;
        var isOver = false;
        while (!isOver)
        {
            player.Until(() => !view.IsBusy);
            // In the choice below the first matching case wins. At a guard, the player pays in two
            // of three cases and otherwise gives up. Without a guard, and with something won, one
            // in five gives up early; the rest open a door. Both ways of giving up and the claim
            // at the top count as the deed "claim" and end the round.
            var hasRewards = Read(player)["won"] > 0;
            (isOver, var deed, var button) = view switch
            {
                { IsAtEntrance: true } => (false, "enter", "Enter"),
                { IsAtTop: true } => (true, "claim", "Claim"),
                { HasGuard: true } when Random.Shared.Next(3) > 0 => (false, "pay", "TryAgain"),
                { HasGuard: true } => (true, "claim", "GiveUp"),
                _ when hasRewards && Random.Shared.Next(5) == 0 => (true, "claim", "GiveUp"),
                _ => (false, "open", Doors[FindDoor(player)]),
            };
            // An unseen result ends the round at once, because another Try would overwrite the
            // open deed before Check could judge it.
            if (!Do(player, notes, deed, button))
                break;
        }

        using (player.Runtime.Enter())
            player.Runtime.Get<Menus>().GoHome();

        player.Until(() => player.IsAtHome);
    }

    public bool CanLead(string deed, Dictionary<string, long> before, Dictionary<string, long> after)
    {
        // Keeps only the values that differ. Both states need the same keys, since a key missing
        // from the earlier one throws.
        var changes = after.Where(thing => thing.Value != before[thing.Key]).ToDictionary(static thing => thing.Key, thing => thing.Value - before[thing.Key]);
        // A guard sets "caught" and "tried"; a prize raises the floor, adds to "won" and clears
        // "tried". Claiming 31 won gives 31 gold, but nothing when caught, although "won" drops to
        // 0 either way.
        return deed switch
        {
            "enter" => Are(("gems", -Entry), ("climbing", 1), ("floor", -before["floor"]), ("ransoms", -before["ransoms"]), ("tried", -before["tried"])),
            "open" => Are(("caught", 1), ("tried", 1)) || Prizes.Any(prize => Are(("floor", 1), ("won", prize), ("tried", -before["tried"]))),
            "pay" => Are(("gems", -Ransom), ("caught", -1), ("ransoms", 1)),
            "claim" => Are(("gold", before["caught"] == 0 ? before["won"] : 0), ("won", -before["won"]), ("climbing", -1), ("caught", -before["caught"]), ("entries", 1)),
            _ => false,
        };

        // The counts must agree so that a change nobody listed is refused. Listed changes of zero
        // are left out of the count: entering with floor, ransoms and tried at 0 must change
        // exactly two values, gems by -7 and climbing by 1.
        bool Are(params (string Thing, long Change)[] wanted) => changes.Count == wanted.Count(static change => change.Change != 0) && wanted.All(change => changes.GetValueOrDefault(change.Thing) == change.Change);
    }

    /// <returns>False if the player has not seen the result.</returns>
    private static bool Do(PlayerProgram player, Notes notes, string deed, string button)
    {
        var (caches, requests) = (player.Runtime.Get<MetagameCacheCollection>(), player.Runtime.Get<InFlight>());
        // Both are taken before the press, as the later comparisons need the state from before the
        // payment.
        var (logins, before) = (caches.Logins, Read(player));
        using (player.Runtime.Enter())
            PlayerPreferences.TowerExitSnooze = $"{caches.Clock.Now()}";

        // The deed must be on disk before the press; otherwise a crash in between would leave a
        // changed account without an explanation.
        notes.Try(deed);
        player.Press(button);
        // A changed login count ends the wait too, because after a new login the result of this
        // press counts as unseen.
        player.Until(() => requests.Things.Count == 0 || caches.Logins != logins);
        if (caches.Logins != logins || !player.Runtime.Get<IMetagameClient>().IsConnected)
            return false;

        var after = Read(player);
        // Passes the difference for every key, zeros included, so that the noted account moves
        // exactly as the one on screen did.
        notes.Finish([.. after.Select(thing => (thing.Key, thing.Value - before[thing.Key]))]);
        // The reward screen is awaited only if gold has grown; giving up at a guard brings none.
        if (deed == "claim" && after["gold"] > before["gold"])
        {
            player.Until(() => player.Top is RewardViewController);
            player.Until(() =>
            {
                // The tap is part of the condition, so it is repeated at each check until the
                // screen has gone.
                player.TapScreen();
                return player.Top is not RewardViewController;
            });
        }

        return true;
    }

    /// <summary>Finds a door behind which no guard has appeared yet.</summary>
    private static int FindDoor(PlayerProgram player)
    {
        using var _ = player.Runtime.Enter();
        var guarded = player.Runtime.Get<TowerOfFortuneProvider>().FindGuardDoor();
        // The offset is 1 to 3 of 4 doors, so the result cannot be the guarded one: for guarded
        // door 1 it is 2, 3 or 0.
        return (guarded + 1 + Random.Shared.Next(Doors.Length - 1)) % Doors.Length;
    }

    /// <summary>
    /// A player who is caught also counts as climbing, since only the finished state sets
    /// "climbing" to 0. That is why a claim at a guard lowers both.
    /// </summary>
    private static Dictionary<string, long> Read(PlayerProgram player)
    {
        var (wallet, cache) = (player.Account.Wallet, player.Runtime.Get<TowerOfFortuneCache>());
        var status = cache.Status;
        return new()
        {
            ["gold"] = wallet.Gold,
            ["gems"] = wallet.Gems,
            ["won"] = cache.PendingRewards.GetGoldRewards(),
            ["floor"] = status.TowerLevel,
            ["entries"] = status.EntriesCount,
            ["ransoms"] = status.ContinuesUsed,
            ["tried"] = status.FloorFirstTryUsed ? 1 : 0,
            ["climbing"] = status.GameState == TofState.Finished ? 0 : 1,
            ["caught"] = status.GameState == TofState.Continue ? 1 : 0,
        };
    }
}
