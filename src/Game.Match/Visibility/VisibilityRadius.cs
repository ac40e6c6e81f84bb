namespace Game.Match.Visibility;

/// <summary>The radius that a character sees in one type of hiding place.</summary>
public partial record struct VisibilityRadius
{
    [Field] public VisibilityType Type { get; set; }

    [Field] public float Radius { get; set; }
}
