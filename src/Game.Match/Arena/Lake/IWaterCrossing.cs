namespace Game.Match.Arena;

/// <summary>Carries its character low over water while it flies.</summary>
public interface IFlyOverWater
{
    /// <summary>What is left of the flight; 0 on the ground.</summary>
    float FlyOverWaterSeconds { get; }

    event Action<SceneObject>? OnStarted;

    event Action<SceneObject>? OnFinished;
}

/// <summary>Lets its character walk on water for a while.</summary>
public interface IWalkOnWater
{
    float WalkOnWaterSeconds { get; }
}

/// <summary>Lets its character dive for a while.</summary>
public interface IWalkUnderWater
{
    float WalkUnderWaterSeconds { get; }

    /// <summary>The character stays at the surface for now.</summary>
    bool IgnoreUnderWater { get; }
}
