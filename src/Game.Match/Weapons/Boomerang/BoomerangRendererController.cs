using System.Numerics;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows a boomerang to players.</summary>
/// <remarks>They see it where it was a moment ago, and so for a moment longer than the server flies it.</remarks>
[Shows<BoomerangController>(FadingSeconds = 1.2f)]
[Reusable]
public sealed partial class BoomerangRendererController : BaseRendererController<BoomerangRenderer>
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>So near to its thrower it ends in his hand, else at something that broke it.</summary>
    private const float Grasp = 3;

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
        var thrower = GameNetworkHelper.GetObjectFromNetIdValue(GetComponent<BoomerangController>()!.BoomerangProperties.PlayerNetId);
        Renderer.Hide(isBroken: !thrower.Exists() || Vector3.Distance(thrower.Transform.Position, Transform.Position) > Grasp);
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
}
