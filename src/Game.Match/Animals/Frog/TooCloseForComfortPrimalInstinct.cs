using Engine.Network;
using Game.Match.Instincts;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Shortens the cooldown of the frog's special after a hit.</summary>
public sealed partial class TooCloseForComfortPrimalInstinct : PrimalInstinct
{
    /// <summary>Cooldown after a hit, in milliseconds.</summary>
    [Field] private short _activeCooldownOnHit = 1500;

    /// <summary>Seconds until the instinct can take effect again.</summary>
    [Field] private float _primalCooldown = 12;

    private int _nextAvailableTick;

    public override void Enable()
    {
        base.Enable();
        if (IsServer)
            GetComponent<LittleKissController>()!.OnOpponentHit += OnOpponentHit;
    }

    private void OnOpponentHit(PlayerController opponent)
    {
        if (Tick < _nextAvailableTick)
            return;

        _nextAvailableTick = Tick + ToTicksFromSeconds(_primalCooldown);
        GetComponent<LittleKissController>()!.SetPrimalCooldown(_activeCooldownOnHit);
        RpcPlayEffect();
        GetComponent<PlayerController>()!.ServerNotifyStartCooldownBar(_primalCooldown);
    }
}
