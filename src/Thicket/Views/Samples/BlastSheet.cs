/*
 * Furnishes a sample account with a blast event, opens its screen and, for the kinds that shoot,
 * prepares the server's answer in advance. Only those kinds get a BlastSheet component, whose Save
 * clicks a duck and collects the moments after the shot in a contact sheet.
 */
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Blasts;
using Game.Screens.Blasts;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Shows the shooting gallery: "Blast.closed" with its curtain closed, "Blast.last" on its last board, "Blast.many" with as many ducks and boards as
/// possible. "Blast.gold", "Blast.empty" and "Blast.jackpot" shoot a duck, with several moments in a picture.
/// </summary>
[View]
internal sealed partial class BlastSheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial SampleServer Server { get; }

    private const string Prefix = "Blast.", Closed = "closed", Last = "last", Many = "many", Empty = "empty", Jackpot = "jackpot";
    private const int Columns = 4;
    /// <summary>
    /// Frames passed without drawing before the shot, so that Moments count from the click and not
    /// from the opening of the screen.
    /// </summary>
    private const int FramesToArrive = 75;

    /// <summary>The frames of the pictures, counted from the shot.</summary>
    private static readonly int[] Moments = [3, 11, 18, 21, 25, 31, 39, 54, 99, 121, 131, 159];

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
            return false;

        var account = SampleScreens.LogIn();
        var kind = name[Prefix.Length..].ToLowerInvariant();
        var blast = BlastSamples.Furnish(account, board: kind == Last ? 5 : 2, flips: kind == Closed ? 0 : 2);
        if (kind == Many)
        {
            // Adds copies of the first board as numbers 6 to 9, each with its own Id and Number.
            for (var number = 6u; number <= 9; number++)
                blast.Boards.Add(new BlastBoard(blast.Boards[0]) { Id = $"{number}", Number = number });

            blast.GetCurrentBoard()!.NumberOfSymbols = 28;
        }

        SampleScreens.Open<BlastViewController>(account);
        // These kinds show a still screen, so they need neither an answer nor the component that
        // shoots.
        if (kind is Closed or Last or Many)
            return true;

        var isJackpot = kind == Jackpot;
        // Any other ending, "gold" included, falls through to the default of 80 soft currency.
        var reward = kind switch
        {
            Empty => new Reward { Category = RewardCategory.Empty },
            Jackpot => new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 500 },
            _ => new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 80 },
        };

        // The answer must be registered before Save clicks the duck. A jackpot moves from board 2,
        // chosen above, to board "3"; the other kinds stay. An empty shot lists no collected
        // rewards, although its symbol still carries the Empty reward.
        Server.Answer("metagame.blastHandler.flipSymbol", _ => new BlastFlipSymbolAnswer
        {
            Symbol = new() { SlotIndex = 3, Type = kind == Empty ? BlastExtension.EmptySymbol : isJackpot ? BlastExtension.JackpotSymbol : BlastExtension.RewardSymbol, Reward = reward },
            CollectedRewards = { kind == Empty ? [] : [reward] },
            NextAction = new() { Action = isJackpot ? BlastNextAction.ActionMoveBoard : BlastNextAction.ActionStaySameBoard, NextBoard = isJackpot ? "3" : "" },
        });
        new SceneObject(name).AddComponent<BlastSheet>();
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        for (var frame = 0; frame < FramesToArrive; frame++)
            ContactSheet.Pass(device, isDrawn: false);

        Runtime.Current.Scenes.FindAll<DuckView>().First(static duck => duck.SlotId == 2).Target.GetComponent<Button>()!.Click();
        // The 12 moments in 4 columns make 3 rows. The integer division needs the number of
        // moments to stay a multiple of Columns.
        var sheet = new ContactSheet(Columns, Moments.Length / Columns);
        sheet.Follow(device, Moments);
        sheet.Save(file);
    }
}
