/*
 * Keeps one weapon model under a parent object and adapts it to the owner, category and rarity at
 * each Show. The model is rebuilt only if its template changes or it no longer exists, while the
 * texture is set anew, so a pooled renderer can show one weapon after another cheaply.
 */
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows a thrown weapon with the model that its owner held.</summary>
internal sealed class WeaponModel(SceneObject parent)
{
    private readonly MaterialPropertyBlock _metal = new();
    private SceneObject? _template;
    private SceneObject? _model;

    public void Show(uint ownerNetId, SkillCategory category, SkillRarity rarity)
    {
        var inventory = GameNetworkHelper.GetObjectFromNetIdValue<GameInventoryController>(ownerNetId);
        var behaviour = inventory.Exists() ? inventory.GetWeaponBehaviourByCategory(category) : null;
        // The look of the owner's weapon comes first. If the owner, the weapon or its look is
        // missing, the category's first configured skill object stands in.
        var look = behaviour.Exists() && behaviour.Look.Exists() ? behaviour.Look : GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category);
        var template = look.GetTemplate(rarity == SkillRarity.Unique);
        if (template != _template || !_model.Exists())
            Replace(template);

        var metal = look.GetTextureFromRarity(rarity);
        if (!_model.Exists() || !metal.Exists())
            return;

        // The property block overrides the texture for these renderers alone and leaves the
        // material they share with other models unchanged.
        _metal.SetTexture(ShaderProperty.MainTexture, metal);
        foreach (var renderer in _model.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            renderer.SetPropertyBlock(_metal);
    }

    private void Replace(SceneObject? template)
    {
        if (_model.Exists())
            _model.DestroyNow();

        _template = template;
        _model = template.Exists() ? WeaponCharacterAligner.AlignWeapon(parent, template) : null;
        if (_model.Exists())
            _model.SetActive(true);
    }
}
