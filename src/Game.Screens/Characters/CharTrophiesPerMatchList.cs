using Engine.Ui;
using Game.Metagame;
using Game.Screens.Hud;
using Protos;

namespace Game.Screens.Characters;

/// <summary>Selects the final positions of a match that the list shows.</summary>
public enum TrophiesStyle
{
    /// <summary>The first three, the last that brings trophies, the first that costs trophies, and the last.</summary>
    Default,

    /// <summary>The first, the last that brings trophies, and the last.</summary>
    Simple,

    /// <summary>The first four. A deathmatch has no more.</summary>
    Deathmatch,
}

public abstract record TrophiesRow;

/// <summary>The trophies for a final position.</summary>
/// <param name="Position">The name of the position.</param>
public sealed record TrophiesOfPlace([property: Bind] string Position, [property: Bind] Color PositionColor, int Trophies) : TrophiesRow
{
    private static readonly Color Gain = new(201 / 255f, 1, 98 / 255f), Loss = new(1, 186 / 255f, 185 / 255f);

    [Bind] public string Text => Trophies > 0 ? $"+{Trophies}" : $"{Trophies}";
    [Bind] public Color Color => Trophies > 0 ? Gain : Trophies < 0 ? Loss : Color.White;
}

/// <summary>A gap in the list. The trophies for the skipped positions lie between those of the neighbours.</summary>
public sealed record TrophiesBetween : TrophiesRow;

/// <summary>
/// The trophies that an animal can win or lose in matches of a mode:
/// <c>&lt;CharTrophiesPerMatchList mode="{Mode}" trophies="{Trophies}" places="Simple"/&gt;</c>.
/// </summary>
public sealed partial class CharTrophiesPerMatchList : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    [Bind] public partial DataGameMode? Mode { get; set; }

    /// <summary>The animal's present trophies. An animal with many trophies wins fewer.</summary>
    [Bind] public partial int Trophies { get; set; }

    /// <summary>Multiplies gains, but not losses.</summary>
    [Bind] public partial int Multiplier { get; set; } = 1;

    [Bind] public partial TrophiesStyle Places { get; set; }

    /// <summary>Whether the positions have names, which need more space than numbers.</summary>
    [Bind] public bool HasNames => Places == TrophiesStyle.Deathmatch;

    [Bind]
    public IReadOnlyList<TrophiesRow> Rows
    {
        get
        {
            if (Mode is not { } mode)
                return [];

            var config = Caches.Account.Config.GameModeConfig;
            var (last, (gain, loss), rewards) = (config.GetLastPossiblePosition(mode), config.GetPositionsForBreakEvenTrophiesDelta(mode, Trophies), config.GetMatchRewards(mode));
            int[] places = Places switch
            {
                TrophiesStyle.Simple => [1, gain, last],
                TrophiesStyle.Deathmatch => [1, 2, 3, 4],
                _ => [1, 2, 3, gain, loss, last],
            };
            var rows = new List<TrophiesRow>();
            var before = 0;
            foreach (var place in places.Where(static place => place >= 0).Distinct().Order())
            {
                if (place > before + 1)
                    rows.Add(new TrophiesBetween());

                rows.Add(Describe(place, Multiply(rewards.GetDeltaTrophies(place, Trophies))));
                before = place;
            }

            return rows;
        }
    }

    private TrophiesOfPlace Describe(int place, int trophies)
    {
        if (!HasNames)
            return new TrophiesOfPlace($"#{place}", Color.White, trophies);

        var (key, color) = Assets.Load<DeathmatchStylesheet>()!.GetCustomizationFromRanking(place);
        return new TrophiesOfPlace(Localize(key), color, trophies);
    }

    private int Multiply(int trophies) => trophies > 0 ? trophies * Multiplier : trophies;
}
