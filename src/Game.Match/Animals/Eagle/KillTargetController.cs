using Engine.Network;
using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>The mark on an eagle's prey. Bushes no longer hide the prey from the eagle, and the eagle does more damage to it.</summary>
[Spawned]
[Reusable]
public sealed partial class KillTargetController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private const float SecondsToFade = 3;

    private DamageAmplifierController? _amplifier;
    private GenericVisibilityChecker? _sight;
    private VisibilityController? _visibility;

    [Sync] public partial KillTargetProperties Info { get; private set; }

    /// <summary>True once the mark has no effect and only fades.</summary>
    [Sync] public partial bool IsRemoved { get; private set; }

    /// <summary>The prey; null while this client does not know its object.</summary>
    public SceneObject? PlayerObject { get; private set; }

    /// <summary>On the server, sets the data before the object is spawned.</summary>
    public void Setup(KillTargetProperties info) => Info = info;

    /// <summary>On the server, removes the mark.</summary>
    public void Remove()
    {
        if (!ServerOnly() || IsRemoved)
            return;

        IsRemoved = true;
        Release();
        UnspawnAfterDelay(SecondsToFade);
    }

    public void FixedUpdateLoop()
    {
        if (IsRemoved)
            Release();
        else if (!PlayerObject.Exists())
            Find();
        else if (IsServer)
            Transform.Position = PlayerObject.Transform.Position;
    }

    protected override void OnDestroy()
    {
        Release();
        base.OnDestroy();
    }

    private void Release()
    {
        if (_amplifier.Exists())
            _amplifier.Destroy();
        if (_sight.Exists())
            _sight.Destroy();
    }

    private void Find()
    {
        PlayerObject = GameNetworkHelper.GetObjectFromNetIdValue(Info.TargetId);
        if (!PlayerObject.Exists())
            return;

        _visibility = PlayerObject.GetComponent<VisibilityController>();
        _sight = PlayerObject.AddComponent<GenericVisibilityChecker>();
        _sight.Setup(IsSeenBy, canSee: null);
        if (!IsServer)
            return;

        _amplifier = PlayerObject.AddComponent<DamageAmplifierController>();
        _amplifier.Setup(Info.DamageBoostPercentage, onlyMyself: false, (victim, hit) => victim == PlayerObject && hit.AttackerId == Info.HunterId);
    }

    private VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        if (other.NetId != Info.HunterId || !_visibility.Exists())
            return null;

        special = VisibilitySpecial.Eagle;
        return _visibility.HasType(VisibilityType.Barrel) ? VisibilityStatus.Invisible
            : _visibility.HasType(VisibilityType.InvisibilitySpecial) ? VisibilityStatus.PartiallyVisible
            : VisibilityStatus.Visible;
    }
}
