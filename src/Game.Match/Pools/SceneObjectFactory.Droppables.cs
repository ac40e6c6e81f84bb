/*
 * Pools the renderers of skills that lie on the ground. LoadDroppables prepares the rarity effects
 * and then, through AddDroppablePool, one renderer pool for each model, so _droppableRendererPool
 * has to be set before it runs. To create a renderer, PoolOf picks the pool and LookOf gathers
 * what the renderer shows, including a new rarity effect. Swapping and destroying give up that
 * effect first, under the rarity it was made for. After Clear the field is null, and a renderer
 * still in use is destroyed instead of returned.
 */
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Platform.Collections;
using RendererKey = (Game.Match.Skills.SkillCategory Category, Game.Match.Skills.SkillSubCategory SubCategory, bool IsUnique, int AbilityGraphId);

namespace Game.Match.Pools;

/// <remarks>Each model of a dropped skill has a pool of its own. All share the light effects of the rarities.</remarks>
public sealed partial class SceneObjectFactory
{
    public const string DroppableRendererTemplate = "DroppableRenderer";

    /// <summary>
    /// Null before LoadRenderObjectPool and again after Clear. DestroyDroppableRenderer takes null
    /// to mean that no pool is left to return to.
    /// </summary>
    private Dictionary<RendererKey, GameComponentPool<DroppableRenderer>>? _droppableRendererPool;

    private GameSkillsConfig Skills => gameConfig.SkillsConfig;

    /// <summary>Creates the renderer of a skill on the ground.</summary>
    public DroppableRenderer CreateDroppableRenderer(
        SkillCategory category, SkillSubCategory subCategory, SkillRarity rarity, int abilityGraphId, DropOrigin dropOrigin)
    {
        var renderer = PoolOf(category, subCategory, rarity, abilityGraphId).GetNextAvailable();
        renderer.SetupSkill(LookOf(category, subCategory, rarity, abilityGraphId, dropOrigin));
        return renderer;
    }

    /// <summary>Changes the rarity that a renderer shows. The model must stay the same.</summary>
    public void SwapDroppableRenderer(
        DroppableRenderer droppableRenderer, SkillRarity oldRarity, SkillCategory category, SkillSubCategory subCategory, SkillRarity rarity, int abilityGraphId, DropOrigin origin)
    {
        // The old effect goes first, under its own rarity, because LookOf instantiates another one
        // and SetupSkill gets that. The renderer itself keeps its model, and its pool is later
        // found from the new rarity, so a swap to a rarity with another model would return it to
        // the wrong pool.
        Destroy(oldRarity, droppableRenderer.RarityEffectObj);
        droppableRenderer.SetupSkill(LookOf(category, subCategory, rarity, abilityGraphId, origin));
    }

    /// <summary>Returns a renderer to its pool.</summary>
    public void DestroyDroppableRenderer(
        DroppableRenderer droppableRenderer, SkillCategory category, SkillSubCategory subCategory, SkillRarity rarity, int abilityGraphId)
    {
        // The rarity must be the one shown now, since it is used both to release the effect and,
        // in PoolOf, to find the renderer's pool.
        Destroy(rarity, droppableRenderer.RarityEffectObj);
        if (_droppableRendererPool != null)
            PoolOf(category, subCategory, rarity, abilityGraphId).Return(droppableRenderer);
        else
            droppableRenderer.SceneObject.Destroy();
    }

    public override void Clear()
    {
        base.Clear();
        if (_droppableRendererPool == null)
            return;

        foreach (var pool in _droppableRendererPool.Values)
            pool.Destroy();

        // Destroying a pool removes only its idle objects. Null makes DestroyDroppableRenderer
        // destroy the ones still handed out when their turn comes.
        _droppableRendererPool = null;
    }

    private void LoadDroppables(GamePoolConfig poolConfig)
    {
        foreach (var rarity in Enum.GetValues<SkillRarity>())
        {
            var effect = Skills.GetRarityEffectTemplate(rarity);
            // A rarity without an effect template gets no pool; one that is only missing from the
            // config gets a capacity of 0.
            if (effect.Exists())
                CreatePool(rarity, effect, poolConfig.SkillRarityEffects.GetValueOrDefault(rarity));
        }

        foreach (var skill in Skills.SkillObjects)
        {
            if (skill.Template.Exists())
                AddDroppablePool(skill, skill.Template, isUnique: false, poolConfig);

            if (skill.UniqueTemplate.Exists())
                AddDroppablePool(skill, skill.UniqueTemplate, isUnique: true, poolConfig);
        }
    }

    private void AddDroppablePool(SkillObject skill, SceneObject model, bool isUnique, GamePoolConfig poolConfig)
    {
        // Without a matching entry the capacity is 0: the pool starts empty and creates a renderer
        // when one is requested.
        var capacity = poolConfig.DroppableRenderers.Find(
            entry => entry.SkillCategory == skill.Category && entry.SkillSubCategory == skill.SubCategory && entry.Unique == isUnique)?.Capacity ?? 0;
        // The model is attached once, when a renderer is created, and stays on it through reuse;
        // this is why each model needs its own pool. Add throws on a duplicate key, so two skills
        // must not share category, subcategory and ability graph id.
        _droppableRendererPool!.Add(
            (skill.Category, skill.SubCategory, isUnique, skill.AbilityGraphId),
            new GameComponentPool<DroppableRenderer>(
                GetTemplateFromBundle(DroppableRendererTemplate)!, capacity, renderer => renderer.SetupModel(model.Instantiate(), model.Transform.LocalPosition)));
    }

    /// <summary>Finds the pool of a skill's model. Unique skills without a model of their own share the usual one.</summary>
    private GameComponentPool<DroppableRenderer> PoolOf(SkillCategory category, SkillSubCategory subCategory, SkillRarity rarity, int abilityGraphId)
    {
        // The key uses the id of the skill that was found, not the requested one, so a request
        // answered with the plain skill also leads to the plain skill's pool.
        var skill = Skills.GetSkillObjectOrPlain(category, subCategory, abilityGraphId);
        var isUnique = rarity == SkillRarity.Unique && skill.UniqueTemplate.Exists();
        return _droppableRendererPool![(category, subCategory, isUnique, skill.AbilityGraphId)];
    }

    /// <summary>
    /// Each call instantiates a rarity effect, so call it only for a look that goes to a renderer,
    /// which then holds the effect until it is released.
    /// </summary>
    private DroppableLook LookOf(SkillCategory category, SkillSubCategory subCategory, SkillRarity rarity, int abilityGraphId, DropOrigin origin)
    {
        var skill = Skills.GetSkillObjectOrPlain(category, subCategory, abilityGraphId);
        return new DroppableLook(
            category,
            rarity,
            Skills.GetLocalizedSkillName(skill),
            skill.GetTextureFromRarity(rarity),
            Skills.GetRarityColor(rarity),
            Skills.GetRarityGlowColor(rarity),
            Instantiate(rarity),
            Skills.GetRarityOpacity(rarity),
            skill.CenterYDroppableAnimation,
            skill.AmplitudeYDroppableAnimation,
            skill.YDroppableNotAvailable,
            origin);
    }
}
