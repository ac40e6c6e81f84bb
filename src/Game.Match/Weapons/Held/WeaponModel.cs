using Engine.Rendering;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Makes weapons as one sees them in a hand or on their way through the air.</summary>
internal static class WeaponModel
{
    /// <summary>The part of a weapon's template that goes into a hand.</summary>
    private const string Grip = "weapon_base";

    public static SceneObject Create(SceneObject template, Texture? metal, SceneObject parent)
    {
        var held = template.Transform.Find(Grip);
        var model = (held.Exists() ? held.SceneObject : template).Instantiate(parent);
        model.SetActive(true);
        if (!metal.Exists())
            return model;

        var block = new MaterialPropertyBlock();
        block.SetTexture(ShaderProperty.MainTexture, metal);
        foreach (var renderer in model.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            renderer.SetPropertyBlock(block);

        return model;
    }

    /// <summary>Makes one like that which its owner held before he threw it.</summary>
    public static void CreateThrown(uint ownerNetId, SkillCategory category, SkillRarity rarity, SceneObject parent)
    {
        var inventory = GameNetworkHelper.GetObjectFromNetIdValue<GameInventoryController>(ownerNetId);
        var behaviour = inventory.Exists() ? inventory.GetWeaponBehaviourByCategory(category) : null;
        var look = behaviour.Exists() && behaviour.Look.Exists() ? behaviour.Look : GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category);
        if (look.GetTemplate(rarity == SkillRarity.Unique) is var template && template.Exists())
            Create(template, look.GetTextureFromRarity(rarity), parent);
    }
}
