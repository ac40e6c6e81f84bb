using System.Numerics;
using Engine.Rendering;
using Game.Match.Effects;

namespace Game.Match.Arena;

/// <summary>An effect that belongs to a place in the arena. Servers remove it.</summary>
public sealed partial class AmbientEffect : Behaviour, IOrnament
{
    [Field] private SceneObject? _effect;

    /// <summary>
    /// Distance within which the effect fills the whole view, as weather does, in world units; 0 for an effect that stays in its place.
    /// </summary>
    [Field] private float _reach;

    private SceneObject? _shown;
    private ProceduralParticles? _snow;

    protected override void Start()
    {
        if (Runtime.Current.Options.Headless)
            return;

        _shown = _effect!.Instantiate(SceneObject);
        _snow = _shown.GetComponent<ProceduralParticles>();
        if (_snow.Exists())
            _snow.Setup(_shown.Transform);
    }

    protected override void Update()
    {
        var camera = _reach > 0 ? Camera.Main : null;
        if (!camera.Exists() || !_shown.Exists())
            return;

        var (eye, ahead) = (camera.Transform.Position, camera.Transform.Forward);
        var focus = eye - ahead * (eye.Y / MathF.Min(ahead.Y, -0.1f));
        var isNear = Vector3.Distance(focus, Transform.Position) < _reach;
        if (_snow.Exists())
            Fade(_snow, isNear);
        else
            _shown.SetActive(isNear);

        if (isNear || _snow is { IsVisible: true })
            _shown.Transform.Position = focus;
    }

    private static void Fade(ProceduralParticles snow, bool isNear)
    {
        if (isNear)
            snow.EnableParticles();
        else
            snow.DisableParticles();
    }
}
