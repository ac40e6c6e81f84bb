using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>An effect that belongs to a place of the arena; there is none where nobody looks.</summary>
public sealed partial class AmbientEffect : Behaviour, IOrnament
{
    [Field] private SceneObject? _effect;

    /// <summary>How far from its place the effect fills the whole view, as weather does; 0 for one that stays there.</summary>
    [Field] private float _reach;

    private SceneObject? _shown;

    protected override void Start()
    {
        if (!Runtime.Current.Options.Headless)
            _shown = _effect!.Instantiate(SceneObject);
    }

    protected override void Update()
    {
        var camera = _reach > 0 ? Camera.Main : null;
        if (!camera.Exists() || !_shown.Exists())
            return;

        var (eye, ahead) = (camera.Transform.Position, camera.Transform.Forward);
        var focus = eye - ahead * (eye.Y / MathF.Min(ahead.Y, -0.1f));
        var isNear = Vector3.Distance(focus, Transform.Position) < _reach;
        _shown.SetActive(isNear);
        if (isNear)
            _shown.Transform.Position = focus;
    }
}
