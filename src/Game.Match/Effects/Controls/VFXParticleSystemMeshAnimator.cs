/*
 * Picks one mesh per frame for the whole renderer, so all particles of the system change shape
 * together. LateUpdate turns the age of one particle into a share of its life, maps that through
 * the curve to an index, and touches the renderer only when the index changes.
 */
using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <summary>Animates the particles of its object by switching their mesh, by the age of the oldest particle.</summary>
public sealed partial class VFXParticleSystemMeshAnimator : Behaviour
{
    [Field] private MinMaxCurve _frameCurve = new(1, AnimationCurve.Rising);
    [Field] private List<IMeshSource> _meshFrames = [];

    private readonly Particle[] _first = new Particle[1];
    private ParticleSystem? _system;
    private ParticleSystemRenderer? _renderer;
    /// <summary>
    /// Matches no valid index, so the first computed frame is always applied.
    /// </summary>
    private int _lastFrame = -1;

    protected override void Start()
    {
        (_system, _renderer) = (GetComponent<ParticleSystem>(), GetComponent<ParticleSystemRenderer>());
        if (_renderer.Exists())
            _renderer.RenderMode = ParticleRenderMode.Mesh;
    }

    protected override void LateUpdate()
    {
        if (_meshFrames.Count == 0 || !_system.Exists() || !_renderer.Exists() || _system.GetParticles(_first) == 0)
            return;

        var oldest = _first[0];
        var age = 1 - oldest.RemainingLifetime / oldest.StartLifetime;
        // With 5 meshes, a curve value of 0.8 gives 0.8 * 4 = 3.2 and so mesh 3. The last mesh
        // needs a value of 1, and the clamp catches curves that leave the range 0 to 1.
        var frame = Math.Clamp((int)(_frameCurve.Evaluate(age, _system.RandomSeed) * (_meshFrames.Count - 1)), 0, _meshFrames.Count - 1);
        if (frame == _lastFrame)
            return;

        _lastFrame = frame;
        _renderer.Meshes.Clear();
        _renderer.Meshes.Add(_meshFrames[frame].Mesh);
    }
}
