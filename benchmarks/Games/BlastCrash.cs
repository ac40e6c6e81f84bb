/*
 * Plays a board game in which arrows, bought with gems, are shot at ducks that hide prizes, while
 * GameCrash kills the player's program or the server. GameCrash calls Prepare before the server
 * starts, and Furnish once the account exists and the server process is stopped. Play then
 * performs deeds, "enter" or "shoot", and reports each to the notes with the change in the
 * balance. Count and Play take the balance from Read, and CanLead judges whether two balances
 * differ by what a deed may bring.
 */
using Game.Account;
using Game.Account.Blasts;
using Game.Account.Tutorials;
using Game.Metagame.Blasts;
using Game.Platform.Preferences;
using Game.Screens.Blasts;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Protos;
using Thicket.Tests;

namespace Benchmarks.Games;

/// <summary>A shooting gallery with more boards than can be cleared in the test, and enough gems to pay for them.</summary>
internal sealed class BlastCrash : ICrashGame
{
    /// <summary>
    /// These numbers go into the plan for the server as well as into CanLead, so the two agree. At
    /// 7 gems an entry, the gems pay for 14,285 entries of 6 arrows each.
    /// </summary>
    private const int Boards = 120, Ducks = 12, Entry = 7, Arrows = 6, Found = 3, Jackpot = 1000, Gems = 100_000, ShotsInARound = 3;

    /// <summary>No sum of two prizes equals another prize, so that the balance shows which prizes were received.</summary>
    private static readonly int[] Prizes = [10, 21, 43, 87];

    public string Name => "blast";

    public void Prepare(DirectoryInfo server)
    {
        var prizes = string.Join(',', Prizes.Select(Write));
        var board = $$"""
            {"board": {"entryCostAmount": {{Entry}}, "initialPicksAmount": {{Arrows}}, "numberOfSymbols": {{Ducks}}, "jackpot": {{Write(Jackpot)}} }, "rewards": [{{prizes}}, {"category": "blast_pick", "amount": {{Found}} }]}
            """;
        // GameCrash looks for a file named after the plan's message type and keeps the given plan
        // if there is none, so the name must match. All 120 boards are copies of one.
        File.WriteAllText(Path.Combine(server.FullName, "BlastPlan.json"), $$"""{"hours": 1000000, "boards": [{{string.Join(',', Enumerable.Repeat(board, Boards))}}]}""");

        static string Write(int gold) => $$"""{"category": "currency", "type": "soft", "amount": {{gold}} }""";
    }

    public void Furnish(PlayerAccount account)
    {
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.Wallet.EarnGems(Gems);
    }

    /// <summary>
    /// Waits for the blasts before reading, since Read requires that the account has one.
    /// </summary>
    public Dictionary<string, long> Count(PlayerProgram player)
    {
        player.Wait(player.Runtime.Get<MetagameBlastClient>().GetBlasts);
        return Read(player);
    }

    public void Play(PlayerProgram player, Notes notes)
    {
        // Set before the gallery opens, so that it finds the onboarding already seen.
        using (player.Runtime.Enter())
            PlayerPreferences.HasSeenBlastOnboarding = true;

        player.Open<BlastViewController>();
        var gallery = (BlastViewController)player.Top!;
        // Entering counts as a deed too, so a round that begins with an entry has at most two
        // shots. Another screen on top ends the round.
        for (var shots = 0; shots < ShotsInARound && player.Top == gallery; shots++)
        {
            // A player who returns without arrows has to pay again.
            player.Until(() => gallery is { IsLoading: false, IsShooting: false } || player.Top != gallery);
            player.Wait(1);
            var blast = BlastRules.Find(player.Account);
            if (player.Top != gallery || blast is null or { CurrentBoard.Entered: true, Picks: 0 })
                break;

            var before = Read(player);
            if (!blast.CurrentBoard.Entered)
            {
                // Try comes before the deed and Finish after the new balance is read, so a kill in
                // between hits a deed that was tried but not finished.
                notes.Try("enter");
                player.Press("Enter");
                player.Until(() => !gallery.IsLoading);
            }
            else
            {
                notes.Try("shoot");
                Shoot(player, gallery);
            }

            if (player.Top != gallery)
                break;

            var after = Read(player);
            // Passes the change under each key, such as gems -7 and arrows 6 for an entry.
            notes.Finish([.. after.Select(thing => (thing.Key, thing.Value - before[thing.Key]))]);
        }

        using (player.Runtime.Enter())
            player.Runtime.Get<Menus>().GoHome();

        // Waits for the home screen, so that the next round or a restart begins there.
        player.Until(() => player.IsAtHome);
    }

    /// <summary>
    /// An entry costs 7 gems, brings 6 arrows and changes nothing else. A shot that moves on to the
    /// next board pays the jackpot of 1,000 and leaves no duck down there, so it is told apart
    /// before other shots. Those put one duck down and either use an arrow, with no gold or one of
    /// the prizes, or find 3 arrows, which is 2 more after the one shot.
    /// </summary>
    public bool CanLead(string deed, Dictionary<string, long> before, Dictionary<string, long> after)
    {
        var changes = after.ToDictionary(static thing => thing.Key, thing => thing.Value - before[thing.Key]);
        var (gold, gems, arrows) = (changes["gold"], changes["gems"], changes["arrows"]);
        return deed switch
        {
            "enter" => (gold, gems, arrows, changes["down"], changes["board"]) == (0, -Entry, Arrows, 0, 0),
            _ when changes["board"] == 1 => (gold, gems, arrows, after["down"]) == (Jackpot, 0, -1, 0),
            _ => (gems, changes["down"], changes["board"]) == (0, 1, 0) && ((arrows == -1 && (gold == 0 || Prizes.Contains((int)gold))) || (arrows == Found - 1 && gold == 0)),
        };
    }

    /// <summary>Shoots at any duck, and looks at the prize behind it.</summary>
    private static void Shoot(PlayerProgram player, BlastViewController gallery)
    {
        using (player.Runtime.Enter())
        {
            // At least one duck must be standing, as there is no element to pick from an empty
            // array.
            var ducks = player.Runtime.Scenes.FindAll<DuckView>().Where(static duck => duck.IsStanding).ToArray();
            ducks[Random.Shared.Next(ducks.Length)].Shoot();
        }

        // The condition also acts: at each check it dismisses a jackpot or reward screen that is
        // on top, then tells whether the shot is over.
        player.Until(() =>
        {
            if (player.Top is BlastJackpotCelebrationViewController)
                player.Press("Collect");
            else if (player.Top is RewardViewController)
                player.TapScreen();

            return !gallery.IsShooting;
        });
    }

    /// <summary>
    /// CanLead looks up these keys by name, so they must stay the same in both. "down" counts only
    /// the current board and so starts again when "board" rises.
    /// </summary>
    private static Dictionary<string, long> Read(PlayerProgram player)
    {
        var (account, blast) = (player.Account, BlastRules.Find(player.Account)!);
        return new()
        {
            ["gold"] = account.Wallet.Gold,
            ["gems"] = account.Wallet.Gems,
            ["arrows"] = blast.Picks,
            ["board"] = blast.GetCurrentBoardIndex(),
            ["down"] = blast.GetCurrentBoard()!.SymbolsFlipped.Count,
        };
    }
}
