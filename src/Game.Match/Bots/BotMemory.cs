using System.Numerics;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;

namespace Game.Match.Bots;

/// <summary>What a bot has set its mind on.</summary>
[Reusable]
public sealed partial class BotMemory
{
    private SceneObject? _target;
    private HealthController? _targetHealth;

    /// <summary>The opponent to fight; none once he lies on the ground.</summary>
    public SceneObject? Target
    {
        get => _target.Exists() && !(_targetHealth.Exists() && _targetHealth.IsDead()) ? _target : null;
        set => (_target, _targetHealth) = (value, value.Exists() ? value.GetComponent<HealthController>() : null);
    }

    /// <summary>The weapon for that; none when no weapon reaches so far.</summary>
    public InventorySlotType EquippedWeapon { get; set; }

    /// <summary>The target is to see once that it is aimed at.</summary>
    public bool OwesAim { get; set; }

    /// <summary>What to fetch from the ground.</summary>
    public DroppableController? DesiredWeapon { get; set; }

    public DroppableController? DesiredPotion { get; set; }

    public DroppableController? DesiredConsumable { get; set; }

    /// <summary>Where to go when there is nothing else to do.</summary>
    public Vector3? DesiredLocation { get; set; }

    /// <summary>The bot leaves its fight for that.</summary>
    public bool IsWantedElsewhere { get; set; }

    public bool IsOnExpedition => DesiredLocation != null && (IsWantedElsewhere || !Target.Exists());

    public bool WantsItem => DesiredWeapon.Exists() || DesiredPotion.Exists() || DesiredConsumable.Exists();
}
