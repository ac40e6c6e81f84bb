using System.Numerics;
using Engine.Rendering;

namespace Game.Match.WorldHud;

/// <summary>Brings a sign so near to the camera that nothing hides it, at the size and the place that it has from there.</summary>
public sealed partial class SeenThroughAll : Behaviour
{
    /// <summary>How much of the way to the camera it goes.</summary>
    private const float Way = 0.45f;

    /// <summary>Where it stands beside the object that it belongs to.</summary>
    [Field] private Vector3 _offset;

    protected override void LateUpdate()
    {
        var camera = Camera.Main;
        if (!camera.Exists() || !Transform.Parent.Exists())
            return;

        Transform.Position = Vector3.Lerp(Transform.Parent.Position + _offset, camera.Transform.Position, Way);
        Transform.Rotation = camera.Transform.Rotation;
        Transform.LocalScale = new Vector3(1 - Way);
    }
}
