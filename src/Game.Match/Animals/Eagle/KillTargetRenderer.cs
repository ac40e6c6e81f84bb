using System.Numerics;
using Game.Match.Effects;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Shows a mark that flies from the eagle to its prey and follows it.</summary>
public sealed partial class KillTargetRenderer : BaseRenderer
{
    private const float FollowDuration = 0.5f;

    /// <summary>Effect along the mark's way.</summary>
    [Field] private PooledParticleSystem _arrow = null!;

    /// <summary>Marks for the eagle itself, and for its team.</summary>
    [Field] private PooledParticleSystem _ownMark = null!;

    [Field] private PooledParticleSystem _teamMark = null!;

    private SceneObject? _prey;
    private Vector3 _from;
    private float _seconds;
    private bool _isOwn;
    private bool _isThere;

    public void Setup(Vector3 from, SceneObject prey, bool isOwn)
    {
        (_from, _prey, _isOwn) = (from, prey, isOwn);
        Transform.Position = from;
        _arrow.Play();
    }

    /// <summary>Shows the eagle's player that the prey has escaped.</summary>
    public void Fade()
    {
        _isThere = true;
        _arrow.End();
        _ownMark.End();
        _teamMark.End();
    }

    protected override void LateUpdate()
    {
        if (!_prey.Exists())
            return;

        _seconds += Runtime.Current.Time.Delta;
        Transform.Position = Vector3.Lerp(_from, _prey.FindDrawnPlace().Position, MathF.Min(_seconds / FollowDuration, 1));
        if (_isThere || _seconds < FollowDuration)
            return;

        _isThere = true;
        _arrow.End();
        (_isOwn ? _ownMark : _teamMark).Play();
    }
}
