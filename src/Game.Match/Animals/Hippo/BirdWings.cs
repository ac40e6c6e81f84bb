using Game.Match.Arena;

namespace Game.Match.Animals;

/// <summary>Keeps a bird above water and lava.</summary>
[Reusable]
public sealed partial class BirdWings : Component, IFlyOverWater
{
    /// <summary>Longer than any match.</summary>
    public float FlyOverWaterSeconds => 3600;

    event Action<SceneObject>? IFlyOverWater.OnStarted
    {
        add { }
        remove { }
    }

    event Action<SceneObject>? IFlyOverWater.OnFinished
    {
        add { }
        remove { }
    }
}
