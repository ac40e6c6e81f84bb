using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows a boomerang to players.</summary>
[Shows<BoomerangController>]
[Reusable]
public sealed partial class BoomerangRendererController : BaseRendererController<BoomerangRenderer>
{
    [Dependency] private partial GameCore Core { get; }

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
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
