using System.Numerics;
using Game.Match.Instincts;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Lets the salamander lay eggs that make friends fast and enemies slow.</summary>
public sealed partial class SlowEggPrimalInstinct : PrimalInstinct, IEggCustomTemplateProvider
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>Tiers, as the next one.</summary>
    [Field] private float _speedForAlly = 6;

    [Field] private float _slowForEnemy = 6;
    [Field] private float _duration = 3;

    bool IEggCustomTemplateProvider.Enabled => IsEnabled;

    public EggLandmineControllerBase GetEgg()
    {
        var egg = Core.SceneObjectFactory.Instantiate<EggLandmineSpeedController>(Transform.Position, Quaternion.Identity);
        egg.Setup(_speedForAlly, _slowForEnemy, ToTicksFromSeconds(_duration));
        return egg;
    }
}
