namespace Game.Match.Visibility;

/// <summary>How far a character sees where something of a type hides others.</summary>
public partial record struct VisibilityRadius
{
    [Field] public VisibilityType Type { get; set; }

    [Field] public float Radius { get; set; }
}
