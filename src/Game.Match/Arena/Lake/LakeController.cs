using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>A lake. Animals that enter it swim, unless they can fly over the water, walk on it or dive for a while.</summary>
public sealed partial class LakeController : GameBehaviour, IBiomeTrigger, IGameFixedUpdateObserver
{
    private const int DiveDelayMilliseconds = 500;

    private readonly List<Crossing> _crossings = [];

    private enum CrossingType
    {
        /// <summary>Flying low over the water.</summary>
        Flying,

        /// <summary>Walking on the water.</summary>
        Walking,

        /// <summary>Swimming, and about to dive.</summary>
        Swimming,

        /// <summary>Under water.</summary>
        Diving,
    }

    public void OnBiomeEnter(SceneObject sceneObject)
    {
        if (!TryFly(sceneObject) && !TryWalk(sceneObject))
            Swim(sceneObject);
    }

    public void OnBiomeExit(SceneObject sceneObject)
    {
        var isDry = false;
        for (var i = _crossings.Count - 1; i >= 0; i--)
        {
            var (who, type, _) = _crossings[i];
            if (who != sceneObject)
                continue;

            _crossings.RemoveAt(i);
            isDry |= type is CrossingType.Flying or CrossingType.Walking;
            if (type == CrossingType.Diving)
                Surface(sceneObject, isGoingToGround: true);
            else if (type == CrossingType.Walking)
                StopEffect(sceneObject, EffectType.WalkOnWater);
        }

        if (isDry)
            return;

        foreach (var swimmer in sceneObject.Each<ILake>())
            swimmer.StopSwimming();
    }

    public void FixedUpdateLoop()
    {
        for (var i = _crossings.Count - 1; i >= 0; i--)
        {
            var crossing = _crossings[i];
            if (!crossing.Who.Exists())
                _crossings.RemoveAt(i);
            else if (IsOver(crossing))
            {
                _crossings.RemoveAt(i);
                Finish(crossing.Who, crossing.Type);
            }
        }
    }

    private static bool IsOver(Crossing crossing) => crossing.Type switch
    {
        // A client that has met the walker only now learns here that the time on the water was over before.
        CrossingType.Walking when SecondsOnWater(crossing.Who) <= 0 => true,
        CrossingType.Swimming when crossing.Who.GetComponent<MovementController>() is { IsLocked: true } => false,
        _ => Tick >= crossing.EndTick,
    };

    private static void StopEffect(SceneObject who, EffectType effect)
    {
        foreach (var shown in who.Each<IEffect>())
            shown.StopEffect(effect);
    }

    private static void Surface(SceneObject who, bool isGoingToGround)
    {
        foreach (var swimmer in who.Each<ILake>())
            swimmer.StopUnderWater(isGoingToGround);

        StopEffect(who, EffectType.WalkUnderWater);
    }

    /// <summary>The client starts the dive when its player enters the water. A server learns of that later, so it waits for fewer ticks.</summary>
    private static int DiveTicks(PlayerLatencyController latency)
    {
        var late = GameCore.IsClient ? 0 : Math.Min((int)latency.TicksLatency, GameConstants.InputDelay * 2);
        return ToTicks(DiveDelayMilliseconds) - late;
    }

    private void Finish(SceneObject who, CrossingType type)
    {
        switch (type)
        {
            case CrossingType.Flying when !TryWalk(who):
                Swim(who);
                break;
            case CrossingType.Walking when !TryFly(who):
                StopEffect(who, EffectType.WalkOnWater);
                Swim(who);
                break;
            case CrossingType.Swimming:
                Dive(who);
                break;
            case CrossingType.Diving:
                Surface(who, isGoingToGround: false);
                break;
        }
    }

    private bool TryFly(SceneObject who)
    {
        var seconds = 0f;
        foreach (var flight in who.Each<IFlyOverWater>())
            seconds += flight.FlyOverWaterSeconds;

        if (seconds <= 0)
            return false;

        Add(who, CrossingType.Flying, ToTicksFromSeconds(seconds));
        return true;
    }

    private bool TryWalk(SceneObject who)
    {
        if (SecondsOnWater(who) is not (> 0 and var seconds))
            return false;

        foreach (var shown in who.Each<IEffect>())
            shown.StartEffect(EffectType.WalkOnWater, seconds);

        Add(who, CrossingType.Walking, ToTicksFromSeconds(seconds));
        return true;
    }

    private void Swim(SceneObject who)
    {
        foreach (var swimmer in who.Each<ILake>())
            swimmer.StartSwimming();

        if (SecondsUnderWater(who) > 0 && who.GetComponent<PlayerLatencyController>() is { } latency)
            Add(who, CrossingType.Swimming, DiveTicks(latency));
    }

    private void Dive(SceneObject who)
    {
        // A client learns only after the swimmer has come into sight how much air is left.
        if (SecondsUnderWater(who) is not (> 0 and var seconds))
            return;

        foreach (var swimmer in who.Each<ILake>())
            swimmer.StartUnderWater();

        foreach (var shown in who.Each<IEffect>())
            shown.StartEffect(EffectType.WalkUnderWater, 0);

        Add(who, CrossingType.Diving, ToTicksFromSeconds(seconds));
    }

    private static float SecondsOnWater(SceneObject who)
    {
        var seconds = 0f;
        foreach (var walk in who.Each<IWalkOnWater>())
            seconds += walk.WalkOnWaterSeconds;

        return seconds;
    }

    private static float SecondsUnderWater(SceneObject who)
    {
        var seconds = 0f;
        foreach (var dive in who.Each<IWalkUnderWater>())
        {
            if (dive.IgnoreUnderWater)
                return 0;

            seconds += dive.WalkUnderWaterSeconds;
        }

        return seconds;
    }

    /// <summary>Schedules the next step of a crossing. The handlers end it early if the animal is knocked down, dies or flies.</summary>
    private void Add(SceneObject who, CrossingType type, int ticks)
    {
        _crossings.Add(new Crossing(who, type, Tick + ticks));
        if (who.GetComponent<HealthController>() is { } health)
        {
            health.OnGround -= OnGround;
            health.OnGround += OnGround;
            health.OnDied -= OnDied;
            health.OnDied += OnDied;
        }

        foreach (var flight in who.Each<IFlyOverWater>())
        {
            flight.OnStarted -= OnFlyStarted;
            flight.OnStarted += OnFlyStarted;
            flight.OnFinished -= OnFlyFinished;
            flight.OnFinished += OnFlyFinished;
        }
    }

    /// <summary>An animal that starts to fly no longer walks on the water.</summary>
    private void OnFlyStarted(SceneObject who)
    {
        if (Take(who, CrossingType.Walking))
        {
            StopEffect(who, EffectType.WalkOnWater);
            TryFly(who);
        }
    }

    private void OnFlyFinished(SceneObject who)
    {
        for (var i = 0; i < _crossings.Count; i++)
        {
            if (_crossings[i] is { Type: CrossingType.Flying } flight && flight.Who == who)
                _crossings[i] = flight with { EndTick = 0 };
        }
    }

    /// <summary>An animal that is knocked down while above the water falls into it, and a diving one surfaces.</summary>
    private void OnGround(SceneObject who, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (Take(who, CrossingType.Diving))
            Surface(who, isGoingToGround: false);

        var hasWalked = Take(who, CrossingType.Walking);
        if (hasWalked)
            StopEffect(who, EffectType.WalkOnWater);

        if (hasWalked | Take(who, CrossingType.Flying))
        {
            foreach (var swimmer in who.Each<ILake>())
                swimmer.StartSwimming();
        }

        _crossings.RemoveAll(crossing => crossing.Who == who);
    }

    /// <summary>Ends all effects, because the player may be revived later.</summary>
    private void OnDied(SceneObject who, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (Take(who, CrossingType.Diving))
            Surface(who, isGoingToGround: false);

        if (Take(who, CrossingType.Walking))
            StopEffect(who, EffectType.WalkOnWater);

        _crossings.RemoveAll(crossing => crossing.Who == who);
    }

    private bool Take(SceneObject who, CrossingType type) => _crossings.RemoveAll(crossing => crossing.Who == who && crossing.Type == type) > 0;

    private readonly record struct Crossing(SceneObject Who, CrossingType Type, int EndTick);
}
