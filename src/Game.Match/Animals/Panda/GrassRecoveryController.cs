using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Heals a player who eats a bush, and holds them still meanwhile. It removes itself afterwards.</summary>
public sealed partial class GrassRecoveryController : GameBehaviour, IGameFixedUpdateObserver
{
    private int _endTick;
    private short _heal;

    /// <param name="tick">Tick in which the player begins to eat.</param>
    /// <param name="ticksDuration">Ticks for which the player eats.</param>
    /// <param name="heal">Health that the player gains at the end.</param>
    public void Setup(int tick, int ticksDuration, short heal)
    {
        (_endTick, _heal) = (tick + ticksDuration, heal);
        if (GetComponent<MovementController>() is { } movement)
            movement.LockMovement(LockOrigin.GrassRecoverySpecial, ticksDuration, int.MaxValue);
    }

    public void FixedUpdateLoop()
    {
        if (Tick < _endTick)
            return;

        Enabled = false;
        if (GetComponent<HealthController>() is { } health && !health.IsDead() && health.CurrentHealth < health.MaxHealth)
            Heal(health);

        this.Destroy();
    }

    private void Heal(HealthController health)
    {
        var skill = GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.Special);
        if (skill != null)
        {
            foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
                observer.SkillStarted(SceneObject, skill, activeInput: null);
        }

        if (GameCore.IsServer)
            health.HealAmount(_heal, ChangeHealthOrigin.HealGrassRecovery, force: false);

        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillEnd(SceneObject, skill, "");
    }
}
