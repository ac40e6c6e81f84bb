/*
 * Turns an animal's movement into particles and sounds. Awake creates the four effects and records
 * the starting place and floor. From then on Follow drives the rest: it compares each new place
 * with the last one, calls Enter when the floor type changes, keeps dust and ripples on or off
 * through Switch, and counts distance for footsteps and rustling. Splashes and leaves are single
 * bursts.
 */
using System.Numerics;
using Engine.Particles;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>What an animal's feet stir up: dust, ripples, leaves, and the sounds that go with them.</summary>
internal sealed partial class CharacterSteps : Behaviour
{
    [Dependency] private partial AudioSystem Audio { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    private const float StepLength = 1.15f;
    private const float RustleLength = 2.1f;

    /// <summary>Slower animals tread softly.</summary>
    private const float QuietSpeed = 1.2f;

    private PooledParticleSystem _dust = null!;
    private PooledParticleSystem _ripples = null!;
    private PooledParticleSystem _splash = null!;
    private PooledParticleSystem _leaves = null!;
    private bool _raisesDust;
    private bool _makesWaves;
    private BiomeType _floor;
    private Vector3 _lastPlace;
    private float _sinceStep;
    private float _sinceRustle;

    public void Follow(Vector3 place, float speed)
    {
        var moved = Vector3.Distance(place, _lastPlace);
        _lastPlace = place;
        // Enter must run before the code below, because it still needs the old floor in _floor and
        // restarts the rustle distance.
        var floor = ArenaRoot.FloorAt(place.ToVector2());
        if (floor != _floor)
            Enter(floor, place);

        Switch(_dust, ref _raisesDust, speed > QuietSpeed && floor is BiomeType.Sand or BiomeType.GrassDefault);
        Switch(_ripples, ref _makesWaves, floor.IsWater());
        _ripples.Transform.Position = place + new Vector3(0, 0.07f, 0);

        // Distance also adds up while the animal is slow, so a footstep may sound as soon as it
        // speeds up. With moves of 0.5, the sums are 0.5, 1.0 and 1.5, so the third call passes
        // 1.15 and starts again from 0.
        _sinceStep += moved;
        _sinceRustle += moved;
        if (_sinceStep > StepLength && speed > QuietSpeed)
        {
            _sinceStep = 0;
            SoundsManager.Play(SoundType.CharacterFootstep, SceneObject);
        }

        if (_sinceRustle > RustleLength && floor.IsBush())
            Rustle(place);
    }

    protected override void Awake()
    {
        _dust = Create("RunDust");
        _ripples = Create("Ripples");
        _splash = Create("WaterSplash");
        _leaves = Create("Rustle");
        _lastPlace = Transform.Position;
        // Without this, the first Follow could take the starting floor for a change and splash or
        // rustle.
        _floor = ArenaRoot.FloorAt(_lastPlace.ToVector2());
    }

    private void Enter(BiomeType floor, Vector3 place)
    {
        // Only crossing the edge of water splashes, in either direction; _floor is still the old
        // floor here.
        if (floor.IsWater() != _floor.IsWater())
        {
            Burst(_splash, place);
            SoundsManager.Play(floor.IsWater() ? SoundType.CharacterEnterWater : SoundType.CharacterExitWater, SceneObject);
        }

        if (floor.IsBush())
            Rustle(place);

        _floor = floor;
        Audio.SetSwitch("Surface_Material", floor switch
        {
            BiomeType.Water or BiomeType.HealingPool => "Water",
            BiomeType.Wood => "Wood",
            BiomeType.Rock => "Concrete",
            _ => "Grass",
        }, SceneObject);
    }

    private void Rustle(Vector3 place)
    {
        _sinceRustle = 0;
        Burst(_leaves, place + new Vector3(0, 0.6f, 0));
        SoundsManager.Play(SoundType.CharacterEnterBush, SceneObject);
    }

    private PooledParticleSystem Create(string effect)
    {
        var player = new SceneObject(effect, SceneObject).AddComponent<PooledParticleSystem>();
        player.Template = Assets.Load<ParticleSystem>(effect);
        return player;
    }

    private static void Burst(PooledParticleSystem effect, Vector3 place)
    {
        effect.Transform.Position = place;
        effect.Play();
    }

    /// <summary>
    /// Safe to call repeatedly: a running effect is not restarted, and isOn remembers the last
    /// request. Stopping only ends emission, so particles already in the air can fade out.
    /// </summary>
    private static void Switch(PooledParticleSystem effect, ref bool isOn, bool on)
    {
        // An effect goes back to its pool when the animal is hidden.
        if (on && (!isOn || !effect.IsBusy))
            effect.Play();
        else if (!on && isOn)
            effect.Stop(StopBehavior.StopEmitting);

        isOn = on;
    }
}
