using System.Numerics;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Shows a honey bomb: it flies in a high arc, splashes and leaves a puddle.</summary>
public sealed partial class BeeTurretBombRenderer : BaseRenderer
{
    private const float Turn = 500;

    [Field] private SceneObject _body = null!;
    [Field] private PooledParticleSystem _splash = null!;

    /// <summary>Puddles of allies and of enemies, drawn for a radius of one world unit.</summary>
    [Field] private PooledParticleSystem _allyPuddle = null!;

    [Field] private PooledParticleSystem _enemyPuddle = null!;
    [Field] private float _height = 3;
    [Field] private SoundEvent _sound;

    private BeeTurretShot _shot;
    private BeeTurretParameters? _parameters;
    private PooledParticleSystem _puddle = null!;
    private float _seconds;
    private bool _hasLanded;

    public void Setup(BeeTurretShot shot, BeeTurretParameters parameters, float seconds, bool isAlly)
    {
        (_shot, _parameters, _seconds) = (shot, parameters, seconds);
        _puddle = isAlly ? _allyPuddle : _enemyPuddle;

        // Players who come when the puddle is there already do not hear the splash.
        if (seconds > parameters.HoneyBombTravelTime)
            Spread();
        else
            LateUpdate();
    }

    protected override void LateUpdate()
    {
        if (!_parameters.Exists())
            return;

        _seconds += Runtime.Current.Time.Delta;
        if (_hasLanded)
        {
            if (_seconds > _parameters.HoneyBombTravelTime + _parameters.HoneyPuddleDurationInSec)
                _puddle.End();

            return;
        }

        var share = Math.Clamp(_seconds / _parameters.HoneyBombTravelTime, 0, 1);
        var ground = _shot.Target with { Y = 0 };
        Transform.Position = Vector3.Lerp(_shot.Origin, ground, share) + new Vector3(0, 4 * _height * share * (1 - share), 0);
        _body.Transform.LocalRotation = Rotation.FromEuler(_seconds * Turn, _seconds * Turn / 3, 0);
        if (share >= 1)
            Land();
    }

    private void Land()
    {
        Spread();
        _splash.Play();
        _sound.Play(SceneObject);
        ArenaInteractableController.TriggerAround(_shot.Target, _parameters!.HoneyPuddleRadius);
    }

    private void Spread()
    {
        _hasLanded = true;
        _body.SetActive(false);
        Transform.Position = _shot.Target with { Y = 0 };
        _puddle.Transform.LocalScale = new Vector3(_parameters!.HoneyPuddleRadius);
        _puddle.Play();
    }
}
