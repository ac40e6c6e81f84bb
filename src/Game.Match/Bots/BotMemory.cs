using System.Numerics;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;

namespace Game.Match.Bots;

/// <summary>The present aims of a bot.</summary>
[Reusable]
public sealed partial class BotMemory
{
    private SceneObject? _target;
    private HealthController? _targetHealth;

    /// <summary>The opponent to fight; null once it is knocked down or dead.</summary>
    public SceneObject? Target
    {
        get => _target.Exists() && !(_targetHealth.Exists() && _targetHealth.IsDead()) ? _target : null;
        set => (_target, _targetHealth) = (value, value.Exists() ? value.GetComponent<HealthController>() : null);
    }

    /// <summary>The weapon to use against the target; none if no weapon reaches it.</summary>
    public InventorySlotType EquippedWeapon { get; set; }

    /// <summary>True if the bot still has to show at whom it aims.</summary>
    public bool OwesAim { get; set; }

    /// <summary>Items to pick up.</summary>
    public DroppableController? DesiredWeapon { get; set; }

    public DroppableController? DesiredPotion { get; set; }

    public DroppableController? DesiredConsumable { get; set; }

    /// <summary>Destination while there is nothing else to do.</summary>
    public Vector3? DesiredLocation { get; set; }

    /// <summary>True if the destination is more important than the present fight.</summary>
    public bool IsWantedElsewhere { get; set; }

    public bool IsOnExpedition => DesiredLocation != null && (IsWantedElsewhere || !Target.Exists());

    public bool WantsItem => DesiredWeapon.Exists() || DesiredPotion.Exists() || DesiredConsumable.Exists();
}
