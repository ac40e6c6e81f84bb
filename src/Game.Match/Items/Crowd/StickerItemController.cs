using Engine.Network;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Stickers;
using Game.Match.Visibility;

namespace Game.Match.Items;

/// <summary>An item that affects enemies nearby when its wearer shows a certain sticker, and then has a cooldown.</summary>
public abstract partial class StickerItemController : BaseItemController, IStickerServer, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>Seconds to wait until the sticker is visible on all screens.</summary>
    protected const float SecondsToShow = 0.3f;

    private bool _isOffered;

    /// <summary>The key of the sticker that activates the item.</summary>
    public abstract string Sticker { get; }

    protected abstract EffectType Effect { get; }

    protected abstract float Radius { get; }

    protected abstract int CooldownTicks { get; }

    /// <summary>The last tick of the cooldown.</summary>
    [Sync] private partial int CooldownEnd { get; set; }

    public void OnShowSticker(string stickerType)
    {
        if (!IsServer || stickerType != Sticker || Tick <= CooldownEnd)
            return;

        CooldownEnd = Tick + CooldownTicks;
        var near = GameplayHelper.GetObjectsInRange(GetComponent<VisibilityController>()!, Radius, GameplayHelper.PlayerMask);
        foreach (var other in near.ToArray())
        {
            if (other.GetComponent<PlayerController>() is { IsChild: false } player && !Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false) && player.NetId != NetId)
                StartRoutine(Act(player));
        }

        StartRoutine(ShowLater());
    }

    /// <summary>Offers the sticker to the wearer while the item is ready.</summary>
    public void FixedUpdateLoop()
    {
        var isReady = Tick > CooldownEnd;
        if (!IsClient || isReady == _isOffered || GetComponent<GameInventoryController>() is not { } inventory)
            return;

        _isOffered = isReady;
        inventory.SetSpecialStickerAvailable(Sticker, isReady);
    }

    /// <summary>On the server, applies the item's effect to an enemy, step by step.</summary>
    protected abstract IEnumerator<Wait> Act(PlayerController enemy);

    [ClientCall] private partial void RpcShowUse();

    private void OnRpcShowUse() => SceneObject.StartEffect(Effect, 0, Radius);

    private IEnumerator<Wait> ShowLater()
    {
        yield return Wait.Seconds(SecondsToShow);
        RpcShowUse();
    }
}
