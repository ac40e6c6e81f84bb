/*
 * Fills an account with a wallet and a running blast, so that a screen can be shown without a
 * server. The boards come from the "blast" asset, and the player is put on one of them. Shots are
 * then replayed through BlastRules.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Game.Account;
using Game.Account.Blasts;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>A player in the middle of a blast, for samples of screens.</summary>
public static partial class BlastSamples
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const long SecondsLeft = 52 * 60 * 60;
    private const int Gems = 350, Gold = 2480;

    /// <param name="board">The number of the player's board.</param>
    /// <param name="flips">The number of ducks that are shot already; with 0 the player has not entered the board.</param>
    public static Blast Furnish(PlayerAccount account, int board, int flips = 0)
    {
        PlayerPreferences.HasSeenBlastOnboarding = true;
        account.Wallet.EarnGems(Gems);
        account.Wallet.EarnGold(Gold);
        // The end is counted from the present, 187,200 seconds ahead, so the sample never opens as
        // a blast that is over.
        var blast = new Blast { Id = "7", Scheduling = new BlastScheduling { EndDate = (ulong)(Runtime.Current.Time.UtcNow.TotalSeconds() + SecondsLeft) } };
        foreach (var planned in JsonNode.Parse(Assets.LoadText("blast")!)!["boards"]!.AsArray())
        {
            // The node becomes text again because the Protobuf parser reads text. It throws on
            // fields that BlastBoard does not know.
            var next = JsonParser.Default.Parse<BlastBoard>(planned!["board"]!.ToJsonString());
            // Counted before the board is added, so the first one gets 1.
            next.Number = (uint)blast.Boards.Count + 1;
            next.Id = next.Number.ToString(CultureInfo.InvariantCulture);
            blast.Boards.Add(next);
        }

        account.Get<GetBlastsResponse>().Replace(new GetBlastsResponse { Blasts = { blast } });
        // The number counts from 1; one outside the list throws.
        var current = blast.Boards[board - 1];
        (blast.CurrentBoard, blast.Picks) = (new BlastCurrentBoard { Id = current.Id, Entered = flips > 0 }, flips > 0 ? current.InitialPicksAmount : 0);
        // Shoots every second slot: 3 flips hit slots 2, 4 and 6. All are empty, so no jackpot
        // ends the board.
        for (var slot = 1; slot <= flips; slot++)
            BlastRules.Flip(account, new BlastFlipSymbolAnswer.Types.Symbol { SlotIndex = (uint)(slot * 2), Type = BlastExtension.EmptySymbol, Reward = new Reward { Category = RewardCategory.Empty } });

        return blast;
    }
}
