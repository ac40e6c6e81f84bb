namespace Game.Match.Cameras;

/// <summary>Gives its player's camera a different range.</summary>
public sealed partial class CameraModifier : Component
{
    [Field] public float Range { get; set; }
}
