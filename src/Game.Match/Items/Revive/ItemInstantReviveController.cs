/*
 * Stores the tick of the last use in synced properties, from which server and clients each work
 * out the charge, so no running counter has to be sent.
 */
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Items;

[ItemAttr(Cooldown)]
public sealed partial class ItemInstantReviveController : BaseItemController, IInstantRevive, IGameFixedUpdateObserver
{
    private const string Cooldown = "instant_revive_cooldown";

    /// <summary>
    /// Starts as true so that an item that begins charged plays no effect; only the change from
    /// uncharged to charged does.
    /// </summary>
    private bool _isReadyShown = true;

    public int TicksToRevive => ToTicksFromSeconds(GameCore.Config.Find<ItemConfig>()!.DefibrillatorRevivalAnimationSeconds);

    /// <summary>
    /// With 300 ticks, a use at tick 1000 gives a charge of 0.5 at tick 1150. ReadyPercentage
    /// divides by at least 1, so a cooldown of 0 is harmless.
    /// </summary>
    public int TicksCooldown => GetTicks(Cooldown);

    /// <summary>The charge from 0 to 1. The item starts charged.</summary>
    public float ReadyPercentage => !HasBeenUsed ? 1 : Math.Clamp((Tick - UsedTick) / (float)Math.Max(1, TicksCooldown), 0, 1);

    [Sync] private partial int UsedTick { get; set; }

    [Sync] private partial bool HasBeenUsed { get; set; }

    public void ServerConsumeInstantRevive()
    {
        UsedTick = Tick;
        HasBeenUsed = true;
    }

    /// <summary>Shows the wearer when the item is charged again.</summary>
    public void FixedUpdateLoop()
    {
        if (!IsClient)
            return;

        var isReady = ReadyPercentage >= 1;
        if (isReady && !_isReadyShown)
            SceneObject.StartEffect(EffectType.DefibrillatorReady);

        _isReadyShown = isReady;
    }
}
