namespace Game.Match.Visibility;

/// <summary>How well one character sees another.</summary>
public enum VisibilityStatus
{
    Invisible,
    PartiallyVisible,
    Visible,
}
