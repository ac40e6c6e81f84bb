namespace Game.Match.Arena;

/// <summary>Lets its animal fly low over water.</summary>
public interface IFlyOverWater
{
    /// <summary>Remaining seconds of the flight; 0 on the ground.</summary>
    float FlyOverWaterSeconds { get; }

    event Action<SceneObject>? OnStarted;

    event Action<SceneObject>? OnFinished;
}

/// <summary>Lets its animal walk on water for a while.</summary>
public interface IWalkOnWater
{
    float WalkOnWaterSeconds { get; }
}

/// <summary>Lets its animal dive for a while.</summary>
public interface IWalkUnderWater
{
    float WalkUnderWaterSeconds { get; }

    /// <summary>True while the animal must stay at the surface.</summary>
    bool IgnoreUnderWater { get; }
}
