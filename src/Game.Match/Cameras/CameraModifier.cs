namespace Game.Match.Cameras;

/// <summary>Gives its player a camera range of his own.</summary>
public sealed partial class CameraModifier : Component
{
    [Field] public float Range { get; set; }
}
