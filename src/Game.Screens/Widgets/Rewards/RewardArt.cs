using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>The position of a reward's picture inside its surroundings.</summary>
public enum ArtPlace
{
    /// <summary>The picture stands alone.</summary>
    Whole,

    /// <summary>The picture is in the round middle of a badge.</summary>
    Badge,

    /// <summary>The picture is in the head of a pin.</summary>
    Pin,

    /// <summary>The picture is inside a frame.</summary>
    Frame,

    /// <summary>The picture is in a speech bubble.</summary>
    Bubble,
}

/// <summary>The pictures of which a reward's tile is composed.</summary>
/// <param name="Corner">A small picture in the corner: the animal that gets the reward, or the sign for tokens.</param>
public readonly record struct RewardArt(Sprite? Picture, ArtPlace Place = ArtPlace.Whole, Sprite? Behind = null, Sprite? Before = null, Sprite? Corner = null);
