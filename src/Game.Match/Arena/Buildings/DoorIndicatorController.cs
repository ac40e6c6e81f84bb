using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Marks a door that players might overlook. Doors on the far side of a house get no mark.</summary>
public sealed partial class DoorIndicatorController : Behaviour, IOrnament
{
    [Field] private bool _ignoreFacingCulling;

    protected override void Start()
    {
        var yaw = Transform.EulerAngles.Y;
        if (!_ignoreFacingCulling && yaw is < 90 or > 270 && GetComponentInChildren<Renderer>() is { } mark)
            mark.Enabled = false;
    }
}
