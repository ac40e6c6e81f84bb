using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows a boomerang on clients.</summary>
/// <remarks>Clients show it with the interpolation delay, and therefore for a moment after the server has removed it.</remarks>
[Shows<BoomerangController>(FadingSeconds = 1.2f)]
[Reusable]
public sealed partial class BoomerangRendererController : BaseRendererController<BoomerangRenderer>
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>Distance in world units from its thrower within which the boomerang may have been caught.</summary>
    private const float CatchDistance = 3;

    /// <summary>Tolerance in world units, because positions are rounded when they are sent.</summary>
    private const float TouchMargin = 0.2f;

    private int? _lastTick;
    private bool _isOver;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    protected override void Update()
    {
        if (_isOver || !Renderer.Exists())
            return;

        if (_lastTick == null && GetComponent<SelfDestroyAfterDelayController>().Exists())
            _lastTick = GameCore.IsServer ? Tick : Tick + Tick - TickLerp;
        if (_lastTick == null || Tick < _lastTick)
            return;

        _isOver = true;
        var boomerang = GetComponent<BoomerangController>()!.BoomerangProperties;
        var isBroken = IsBroken(boomerang);
        Renderer.Hide(isBroken);

        // The server removes it before it sends the last step.
        if (isBroken)
            ArenaInteractableController.TriggerAround(Transform.Position, boomerang.BoomerangRadius + boomerang.Speed);
    }

    protected override void AwakeCallback() => GetComponent<BoomerangController>()!.AddStartHandler(Initialize);

    protected override void OnInitialized()
    {
        var boomerang = GetComponent<BoomerangController>()!.BoomerangProperties;
        var rarity = (SkillRarity)boomerang.SkillRarityByte;
        var look = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Boomerang);
        Renderer = Core.SceneObjectFactory.Instantiate<BoomerangRenderer>();
        Renderer.Setup(rarity == SkillRarity.Unique, look.GetTextureFromRarity(rarity), look.GetTierFromDamage(boomerang.Damage));
    }

    private bool IsBroken(in BoomerangProperties boomerang)
    {
        var thrower = GameNetworkHelper.GetObjectFromNetIdValue(boomerang.PlayerNetId);
        return !thrower.Exists() || Vector3.Distance(thrower.Transform.Position, Transform.Position) > CatchDistance
            || Physics.CheckSphere(Transform.Position, boomerang.BoomerangRadius + TouchMargin, GameplayHelper.ObstaclesProjectileHitMask);
    }
}
