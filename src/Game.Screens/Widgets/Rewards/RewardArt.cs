using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Where the picture of a reward stands between what is behind and before it.</summary>
public enum ArtPlace
{
    /// <summary>Alone.</summary>
    Whole,

    /// <summary>In the round middle of a badge.</summary>
    Badge,

    /// <summary>In the head of a pin.</summary>
    Pin,

    /// <summary>Inside a frame.</summary>
    Frame,

    /// <summary>In a speech bubble.</summary>
    Bubble,
}

/// <summary>How a reward looks: a picture, and what surrounds it.</summary>
/// <param name="Corner">Small, beside the picture: whose it is, or that there are only tokens of it.</param>
public readonly record struct RewardArt(Sprite? Picture, ArtPlace Place = ArtPlace.Whole, Sprite? Behind = null, Sprite? Before = null, Sprite? Corner = null);
