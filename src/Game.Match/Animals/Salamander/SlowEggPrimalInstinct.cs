using System.Numerics;
using Game.Match.Instincts;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the salamander: its nests also make team members faster and enemies slower.</summary>
public sealed partial class SlowEggPrimalInstinct : PrimalInstinct, IEggCustomTemplateProvider
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>Speed tiers that team members gain.</summary>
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
