using Engine.Ui;
using Protos;

namespace Game.Screens.Rankings;

/// <summary>A player or clan as a row of a ranking.</summary>
public partial record RankingCellInfo([property: Bind] string Id, [property: Bind] string Name, int Score)
{
    /// <summary>Counted from 1; 0 for who has no place.</summary>
    [Bind] public uint Rank { get; init; }

    /// <summary>The place among the rows, which is another one for who comes after the best.</summary>
    public int Index { get; init; }

    /// <summary>It is the player himself, or his clan.</summary>
    [Bind] public bool ItsPlayerCell => this is OwnRankingCellInfo;

    [Bind] public int League { get; init; }

    /// <summary>How far the animal has come by whose trophies the player ranks; 0 where all of them count.</summary>
    [Bind] public int CharRank { get; init; }

    [Bind] public bool IsSubscriber { get; init; }

    /// <summary>A player's clan, or the clan itself.</summary>
    [Bind] public string ClanId { get; init; } = "";

    [Bind] public string ClanName { get; init; } = "";
    [Bind] public ClanBadge? Badge { get; init; }

    /// <summary>How many are in the clan, of how many; empty for players and where nobody knows.</summary>
    [Bind] public string Members { get; init; } = "";

    [Bind] public bool IsClan { get; init; }
    [Bind] public bool IsPlayer => !IsClan;
    [Bind] public bool HasLeague => IsPlayer && CharRank == 0;
    [Bind] public bool IsInClan => IsPlayer && ClanId.Length > 0;

    /// <summary>Written once, since rows come and go while the player scrolls.</summary>
    [Bind] public string Points { get; } = ValueTexts.Write(Score, format: null);
}

/// <summary>The row of the player himself, or of his clan, which is larger than those of others.</summary>
public sealed partial record OwnRankingCellInfo(string Id, string Name, int Score) : RankingCellInfo(Id, Name, Score);
