/*
 * Takes a player through the shooting gallery and checks that the ducks on the screen and the
 * wallet agree with the account after restarts and lost connections. Begin prepares an account
 * that may enter, restarts the client and visits the gallery. Shoot then fires one arrow and
 * clears away the prizes, and the tests compare Describe and Wealth from before and after an
 * interruption.
 */
using Game.Account.Blasts;
using Game.Platform.Preferences;
using Game.Screens.Blasts;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Rewards;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Tests;

/// <summary>A player visits the shooting gallery, with a real account server.</summary>
public sealed class BlastRoadTests : AccountsTest
{
    /// <summary>The gallery opens each Thursday.</summary>
    private const int DaysBetweenBlasts = 7;

    private const int League = 3, Trophies = 700;

    /// <summary>
    /// The first day of the Unix epoch was a Thursday, and so is each day that lies a multiple of 7
    /// days later. The tests begin 21000 days after it, at five in the morning.
    /// </summary>
    public BlastRoadTests() => BeginOn(DateTime.UnixEpoch.AddDays(3000 * DaysBetweenBlasts).AddHours(5));

    [Fact]
    public void Who_comes_back_finds_the_ducks_that_he_has_left_and_a_wallet_that_agrees()
    {
        using var ann = Begin();
        var gems = ann.Account.Wallet.Gems;
        ann.Press("Enter");
        ann.Until(() => Blast(ann).CurrentBoard.Entered && !Gallery(ann).IsLoading);
        // Entering must cost exactly the price of the first board, once.
        Assert.Equal(gems - (int)Blast(ann).Boards[0].EntryCostAmount, ann.Account.Wallet.Gems);
        for (var shots = 0; shots < 3; shots++)
            Shoot(ann);

        // Both are noted before the restart, since the client then builds its ducks and its wallet
        // anew from the account.
        var (ducks, wealth) = (Describe(ann), Wealth(ann));
        ann.Restart();
        Visit(ann);
        Assert.Equal((ducks, wealth), (Describe(ann), Wealth(ann)));

        // The player shoots until no arrow is left, and then declines to buy more.
        while (Blast(ann) is { Picks: > 0, Finished: false })
            Shoot(ann);

        // Leaving without arrows takes three steps: going back brings an offer, going back from
        // the offer brings a question, and its left button gives up the board. The board then
        // counts as not entered.
        ann.GoBack();
        ann.Until(() => ann.Top is BlastOfferPopupViewController);
        ann.Wait(1);
        ann.GoBack();
        ann.Until(() => ann.Top is GenericPopupViewController);
        ann.Wait(1);
        ann.Press("PressLeft");
        ann.Until(() => ann.Top is BlastViewController { IsLoading: false } && !Blast(ann).CurrentBoard.Entered);
        ann.GoBack();
        ann.Until(() => ann.IsAtHome);
        wealth = Wealth(ann);
        ann.Restart();
        Assert.Equal(wealth, Wealth(ann));
    }

    [Fact]
    public void Whoever_loses_the_line_comes_back_to_what_the_server_has_made_of_his_shot()
    {
        using var ann = Begin();
        ann.Press("Enter");
        // Only one step lies between the press and the lost line, so the entry may or may not have
        // reached the server. Both are accepted: the test enters again if the board is still
        // closed to the player.
        ann.Step();
        ann.LoseLine();
        ann.Until(() => Gallery(ann) is { IsLoading: false, IsShooting: false });
        if (!Blast(ann).CurrentBoard.Entered)
        {
            ann.Press("Enter");
            ann.Until(() => Blast(ann).CurrentBoard.Entered && !Gallery(ann).IsLoading);
        }

        ann.Wait(2);
        Shoot(ann, ann.LoseLine);
        // Whether or not the shot has counted, the screen must show as many fallen ducks as the
        // account has flipped symbols.
        Assert.Equal(Blast(ann).GetCurrentBoard()!.SymbolsFlipped.Count, ann.Runtime.Scenes.FindAll<DuckView>().Count(static duck => !duck.IsStanding));
        var (ducks, wealth) = (Describe(ann), Wealth(ann));
        ann.Restart();
        Visit(ann);
        Assert.Equal((ducks, wealth), (Describe(ann), Wealth(ann)));
    }

    private PlayerProgram Begin()
    {
        var player = new PlayerProgram(Accounts, hostsMatches: true);
        // The league and trophies are given along with 500 gems, from which the entry is paid.
        ChangeUnheard(player, static account =>
        {
            (account.Player.Data.League, account.Player.Data.MaxTrophies) = (League, Trophies);
            account.Player.Touch();
            account.Wallet.EarnGems(500);
        });
        using (player.Runtime.Enter())
        {
            // The preferences belong to the client and not to the account, so the league is
            // unlocked here as well.
            PlayerPreferences.UnlockNewLeague(League);
            PlayerPreferences.HasSeenBlastOnboarding = true;
        }

        // The client heard nothing of the changes to its account, and gets them with this start.
        player.Restart();
        Visit(player);
        return player;
    }

    private static void Visit(PlayerProgram player)
    {
        // The door is null until the home screen offers the gallery, and the call to Enter below
        // relies on it.
        player.Until(() => player.Runtime.Get<HomeDoors>().Blast != null);
        using (player.Runtime.Enter())
            player.Runtime.Get<HomeDoors>().Blast!.Enter();

        // A chest that was won before, but not shown, may open first.
        player.Until(() =>
        {
            // The condition acts as well as looks: each check closes one prize screen at most,
            // until the gallery is on top.
            LookAtPrizes(player);
            return player.Top is BlastViewController;
        });
        player.Wait(2);
    }

    /// <summary>Shoots at the first duck that stands, and looks at all prizes.</summary>
    /// <param name="meanwhile">An action that runs before the client gets the server's answer.</param>
    private static void Shoot(PlayerProgram player, Action? meanwhile = null)
    {
        // The gallery is fetched before the shot, because a prize may cover it afterwards, and
        // Gallery would then fail on the type of the top screen.
        var gallery = Gallery(player);
        // Taking the lowest slot makes the choice repeatable. At least one duck must stand, or
        // MinBy gives null and the call fails.
        using (player.Runtime.Enter())
            player.Runtime.Scenes.FindAll<DuckView>().Where(static duck => duck.IsStanding).MinBy(static duck => duck.SlotId)!.Shoot();

        meanwhile?.Invoke();
        player.Until(() =>
        {
            LookAtPrizes(player);
            return !gallery.IsShooting;
        });
        player.Wait(2);
    }

    /// <summary>
    /// Handles one screen for each call and leaves others alone, so callers repeat it until they
    /// see what they wait for.
    /// </summary>
    private static void LookAtPrizes(PlayerProgram player)
    {
        if (player.Top is BlastJackpotCelebrationViewController)
            player.Press("Collect");
        else if (player.Top is ChestCeremonyController)
            player.TapScreen();
        else if (player.Top is GachaSummaryScreenViewController)
            player.GoBack();
    }

    private static BlastViewController Gallery(PlayerProgram player) => Assert.IsType<BlastViewController>(player.Top);

    /// <summary>
    /// The result can be null in spite of the mark when the account has no blast. Wealth allows for
    /// that and counts 0 arrows.
    /// </summary>
    private static Blast Blast(PlayerProgram player) => BlastRules.Find(player.Account)!;

    /// <summary>
    /// Ordering by slot makes two descriptions comparable. Standing duck 4 followed by fallen duck
    /// 9 gives "4 9 is down".
    /// </summary>
    private static string Describe(PlayerProgram player) =>
        string.Join(' ', player.Runtime.Scenes.FindAll<DuckView>().OrderBy(static duck => duck.SlotId).Select(static duck => $"{duck.DuckId}{(duck.IsStanding ? "" : " is down")}"));

    private static (int Gold, int Gems, uint Arrows) Wealth(PlayerProgram player) => (player.Account.Wallet.Gold, player.Account.Wallet.Gems, Blast(player)?.Picks ?? 0);
}
