using Engine.Ui;
using Protos;

namespace Game.Screens.Rankings;

/// <summary>A player or clan as a row of a ranking.</summary>
public partial record RankingCellInfo([property: Bind] string Id, [property: Bind] string Name, int Score)
{
    /// <summary>The rank, counted from 1; 0 for players without one.</summary>
    [Bind] public uint Rank { get; init; }

    /// <summary>Index of the row. It differs from the rank for a player who is not among the best.</summary>
    public int Index { get; init; }

    /// <summary>Whether the row shows the player, or the player's own clan.</summary>
    [Bind] public bool ItsPlayerCell => this is OwnRankingCellInfo;

    [Bind] public int League { get; init; }

    /// <summary>The animal's rank, if its trophies are compared; 0 if the player's total counts.</summary>
    [Bind] public int CharRank { get; init; }

    [Bind] public bool IsSubscriber { get; init; }

    /// <summary>The flag of the player's country, or of the clan's language.</summary>
    [Bind] public Sprite? Flag { get; init; }

    /// <summary>The id of the player's clan, or of the clan itself.</summary>
    [Bind] public string ClanId { get; init; } = "";

    [Bind] public string ClanName { get; init; } = "";
    [Bind] public ClanBadge? Badge { get; init; }

    /// <summary>The clan's size and its limit, such as "20/30"; empty for players and where it is unknown.</summary>
    [Bind] public string Members { get; init; } = "";

    [Bind] public bool IsClan { get; init; }
    [Bind] public bool IsPlayer => !IsClan;
    [Bind] public bool HasLeague => IsPlayer && CharRank == 0;
    [Bind] public bool IsInClan => IsPlayer && ClanId.Length > 0;

    /// <summary>The score as text. It is formatted only once, since rows are created again and again while the player scrolls.</summary>
    [Bind] public string Points { get; } = ValueTexts.Write(Score, format: null);
}

/// <summary>The row of the player or of the player's own clan, which is larger than others.</summary>
public sealed partial record OwnRankingCellInfo(string Id, string Name, int Score) : RankingCellInfo(Id, Name, Score);
