using Engine.Network;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Stickers;
using Game.Match.Visibility;

namespace Game.Match.Items;

/// <summary>An item that works on enemies nearby when its wearer shows its sticker, and then has to recover.</summary>
public abstract partial class StickerItemController : BaseItemController, IStickerServer, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>Until everybody has seen the sticker.</summary>
    protected const float SecondsToShow = 0.3f;

    private bool _isOffered;

    /// <summary>The sticker that uses the item.</summary>
    public abstract string Sticker { get; }

    protected abstract EffectType Effect { get; }

    protected abstract float Radius { get; }

    protected abstract int CooldownTicks { get; }

    /// <summary>After it the item works again.</summary>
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

    /// <summary>Lets the wearer choose the sticker while it does something.</summary>
    public void FixedUpdateLoop()
    {
        var isReady = Tick > CooldownEnd;
        if (!IsClient || isReady == _isOffered || GetComponent<GameInventoryController>() is not { } inventory)
            return;

        _isOffered = isReady;
        inventory.SetSpecialStickerAvailable(Sticker, isReady);
    }

    /// <summary>On the server, does to an enemy what the item does, step by step.</summary>
    protected abstract IEnumerator<Wait> Act(PlayerController enemy);

    [ClientCall] private partial void RpcShowUse();

    private void OnRpcShowUse() => SceneObject.StartEffect(Effect, 0, Radius);

    private IEnumerator<Wait> ShowLater()
    {
        yield return Wait.Seconds(SecondsToShow);
        RpcShowUse();
    }
}
