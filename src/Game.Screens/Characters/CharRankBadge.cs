using Engine.Ui;

namespace Game.Screens.Characters;

/// <summary>The rank of an animal, on a badge that becomes more splendid with the rank: <c>&lt;CharRankBadge rank="{Rank}"/&gt;</c>.</summary>
public sealed partial class CharRankBadge : UiBehaviour
{
    [Field] private CharRankBadgeAttributesObject _badgeAttributesData = null!;

    [Bind] public partial int Rank { get; set; }

    [Bind] public Sprite? Picture => Attributes.BadgeSprite;
    [Bind] public Color Color => Attributes.TextColor;

    private CharRankAttributes Attributes => _badgeAttributesData.GetAttributes(Rank);
}

/// <summary>The looks of rank badges.</summary>
public sealed partial class CharRankBadgeAttributesObject : DataAsset
{
    private static readonly CharRankAttributes Nothing = new() { TextColor = Color.Clear };

    /// <summary>The looks of the ranks, sorted by rising rank.</summary>
    [Field] private List<CharRankAttributes> _ranks = [];

    /// <returns>The look of the highest rank that the animal has reached; an empty one below all of them.</returns>
    public CharRankAttributes GetAttributes(int currentRank) => _ranks.FindLast(look => look.MinRank <= currentRank) ?? Nothing;
}

/// <summary>The look of the badge from a certain rank on.</summary>
public sealed partial class CharRankAttributes
{
    [Field] public int MinRank { get; private set; }
    [Field] public Sprite? BadgeSprite { get; private set; }
    [Field] public Color TextColor { get; set; } = Color.White;
}
