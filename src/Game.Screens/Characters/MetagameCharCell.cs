using System.Numerics;
using Engine.Ui;
using Game.Match.Animals;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>An animal in a collection: <c>&lt;MetagameCharCell character="{this}" trophies="{Trophies}"/&gt;</c>.</summary>
public sealed partial class MetagameCharCell : CellView
{
    [Part] private RectTransform? _skew;

    /// <summary>The animal in the cell; none for an empty place.</summary>
    [Bind] public partial CharacterObject? Character { get; set; }

    /// <summary>Whether the cell stands for all animals together.</summary>
    [Bind] public partial bool IsAll { get; set; }

    [Bind] public partial bool Selected { get; set; }

    /// <summary>Whether the player lacks the animal.</summary>
    [Bind] public partial bool IsLocked { get; set; }

    /// <summary>Whether the animal is pale, but can be chosen.</summary>
    [Bind] public partial bool IsGrey { get; set; }

    /// <summary>The trophies of the animal, or of all animals together; negative if there are none to show.</summary>
    [Bind] public partial int Trophies { get; set; } = -1;

    [Bind] public partial int Notifications { get; set; }

    /// <summary>Whether the cell lies in a grid of two columns. Shapes then alternate like the squares of a chessboard.</summary>
    [Field] public bool UseSpecialRuleToFlip { get; set; }

    [Bind] public Sprite? Photo => Character.Exists() ? Character.CharPhoto : null;
    [Bind] public bool HasCharacter => Character.Exists() && !IsAll;
    [Bind] public bool IsEmpty => !Character.Exists() && !IsAll;
    [Bind] public Color Tint => IsGrey ? ShownCharacter.MissingTint : Color.White;
    [Bind] public bool HasTrophies => HasCharacter || (IsAll && Trophies >= 0);
    [Bind] public string TrophiesText => Trophies < 0 ? "-" : ValueTexts.Write(Trophies, format: null);

    /// <summary>Whether the shape behind the animal is mirrored.</summary>
    public bool ShouldFlip => IsFlipped(Index, UseSpecialRuleToFlip);

    public static bool IsFlipped(int index, bool useSpecialRule) => useSpecialRule ? index / 2 % 2 == index % 2 : index % 2 != 0;

    public override void SetSelected(bool selected)
    {
        if (!IsLocked && !IsEmpty)
            Selected = selected;
    }

    protected override void OnIndexChanged()
    {
        if (_skew.Exists())
            _skew.LocalScale = new Vector3(1, ShouldFlip ? -1 : 1, 1);
    }
}
