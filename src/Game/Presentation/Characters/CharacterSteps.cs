/*
 * Plays particles and sounds that match the floor under a moving animal. Awake loads the effects
 * and notes the first place and floor; after that, each call of Follow measures the way since the
 * last one and compares floors. A change of floor goes through Enter, while steps and rustling
 * depend on the distance covered. An effect that could not be loaded stays null and is skipped,
 * but the sounds still play.
 */
using System.Numerics;
using Engine;
using Engine.Particles;
using Game.Foundation;
using Game.Match.World;
using Game.Presentation.Arenas;

namespace Game.Presentation.Characters;

/// <summary>What an animal's feet stir up: dust, ripples, leaves, and the sounds that go with them.</summary>
internal sealed class CharacterSteps : Behaviour
{
    private const float StepLength = 1.15f;
    private const float RustleLength = 2.1f;

    /// <summary>Slower animals tread softly.</summary>
    private const float QuietSpeed = 1.2f;

    private ParticleSystem? _dust;
    private ParticleSystem? _ripples;
    private ParticleSystem? _splash;
    private ParticleSystem? _leaves;
    private BiomeType _floor;
    private Vector3 _lastPlace;
    private float _sinceStep;
    private float _sinceRustle;

    public void Follow(Vector3 place, float speed)
    {
        var moved = Vector3.Distance(place, _lastPlace);
        _lastPlace = place;
        var floor = Arena.FloorAt(place.ToVector2());
        // Has to come before the rustle check below, as Enter may rustle and thereby reset that
        // distance.
        if (floor != _floor)
            Enter(floor, place);

        // The pattern covers both floors, so the speed limit holds for sand and grass alike.
        Switch(_dust, speed > QuietSpeed && floor is BiomeType.Sand or BiomeType.GrassDefault);
        Switch(_ripples, floor.IsWater());
        if (_ripples.Exists())
            _ripples.Transform.Position = place + new Vector3(0, 0.07f, 0);

        // Distance also adds up during a slow walk, so the first quick movement after one can
        // sound a step at once.
        _sinceStep += moved;
        _sinceRustle += moved;
        if (_sinceStep > StepLength && speed > QuietSpeed)
        {
            _sinceStep = 0;
            AudioSystem.Current.Post("Footstep", SceneObject);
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
        // Set directly and not through Enter, so an animal that appears in water makes no splash.
        _floor = Arena.FloorAt(_lastPlace.ToVector2());
    }

    private void Enter(BiomeType floor, Vector3 place)
    {
        // Compares with the old floor, which is why _floor is overwritten further down. Getting in
        // and getting out both splash; going from water to a healing pool does not.
        if (floor.IsWater() != _floor.IsWater())
        {
            Burst(_splash, place);
            AudioSystem.Current.Post("Splash", SceneObject);
        }

        if (floor.IsBush())
            Rustle(place);

        _floor = floor;
        AudioSystem.Current.SetSwitch("Surface_Material", floor switch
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
        AudioSystem.Current.Post("Rustle", SceneObject);
    }

    private ParticleSystem? Create(string effect)
    {
        if (AssetDatabase.Current.Load<SceneObject>(effect) is not { } template)
            return null;

        var system = template.Instantiate(SceneObject).GetComponent<ParticleSystem>()!;
        // In world space, particles stay where they were stirred up instead of moving along with
        // the animal.
        foreach (var part in system.GetComponentsInChildren<ParticleSystem>())
            part.Main.SimulationSpace = SimulationSpace.World;

        system.Stop();
        return system;
    }

    private static void Burst(ParticleSystem? system, Vector3 place)
    {
        if (!system.Exists())
            return;

        system.Transform.Position = place;
        system.Play();
    }

    private static void Switch(ParticleSystem? system, bool on)
    {
        // Follow calls this again and again; without the comparison, a running effect would be
        // started anew each time.
        if (!system.Exists() || system.IsEmitting == on)
            return;

        // Switching off ends only the emission, so particles already in the air live out their
        // time.
        if (on)
            system.Play();
        else
            system.Stop(stopBehavior: StopBehavior.StopEmitting);
    }
}
