using System.Numerics;
using Game.Match.Items;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Fires a weapon on the server, which decides on its effects.</summary>
public abstract class ProjectileGameInputSystem : ShootGameInputSystem
{
    private const float ShortestDirection = 1e-5f;

    /// <summary>Whether the player's own client fires the weapon as well, as a prediction.</summary>
    protected virtual bool IsPredicted => false;

    public override void ExecuteLogic()
    {
        if ((IsServer || IsPredicted) && Skill is { } skill)
            Fire(skill);

        base.ExecuteLogic();
    }

    protected abstract void Fire(SkillProfile skill);

    protected static Vector2 Normalize(Vector2 direction) =>
        direction.Length() > ShortestDirection ? Vector2.Normalize(direction) : Vector2.Zero;

    /// <inheritdoc cref="ProjectileLauncher.Describe"/>
    protected ProjectileProperties Describe(SkillProfile skill, Vector2 direction, int spawnTick, float maxDistance) =>
        Launcher(skill).Describe(direction, spawnTick, maxDistance);

    /// <summary>The additional knock-back that an item gives to the weapon.</summary>
    protected int GetItemKnockback(SkillProfile skill) =>
        PlayerObject.GetComponent<ISkillTrailKnockback>() is { } item && item.IsActive(skill.Category) ? item.KnockbackStrength : 0;

    protected void Spawn(ProjectileProperties properties) => Launcher(Skill!).Send(properties);

    protected ProjectileLauncher Launcher(SkillProfile skill) => new(PlayerObject, PlayerNetId, ProjectileId, skill, skill.SkillData);
}
