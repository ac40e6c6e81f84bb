/*
 * Arms guards and chooses the area in which they move. GetRandomClosestPoint gets its area from
 * ChooseArea, which counts successive calls without a player in range and, past a limit, sends the
 * guard to the nearest player that BotCommonData reports as unguarded. Until then, or if there is
 * no such player, the base class chooses. The legendary guard inherits this movement and adds its
 * own set of weapons, handed out through the shared Give.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Configuration;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Guards;

/// <summary>Controls a guard, which defends a part of the arena. If no player comes near for long, it moves to players far from any guard.</summary>
[Reusable]
public partial class GuardBotController : PlayerBotController
{
    [Dependency] private static partial GameCore Core { get; }

    private const int PlansUntilSearch = 30;

    /// <summary>
    /// Goes back to zero only when a player is in range, so once past the limit, each further call
    /// of ChooseArea searches again.
    /// </summary>
    private int _plansWithoutPlayer;

    public void SetupWeapon(SkillCategory category, SkillRarity rarity)
    {
        var inventory = GetComponent<GuardInventoryController>()!;
        // Other categories leave the inventory's behaviour as it is.
        if (category is SkillCategory.Spear or SkillCategory.Bow)
            inventory.ChangeBehaviour(category);

        Give(inventory, category, rarity);
    }

    /// <summary>Guards do not run away.</summary>
    public override bool CanIWinThisBattle(SceneObject? target) => true;

    public override (Vector3 Center, float Radius) GetRandomClosestPoint()
    {
        var (center, radius) = ChooseArea();

        // The range of a gun is short, so the guard stays closer.
        return Memory.Target.Exists() && Inventory.GetAnySkillProfile(SkillCategory.Gun) != null ? (center, radius / 3) : (center, radius);
    }

    protected static void Give(GuardInventoryController inventory, SkillCategory category, SkillRarity rarity)
    {
        var skills = GameCore.Config.SkillsConfig;
        // The first subcategory in the configuration decides the weapon, so each category given to
        // a guard needs at least one.
        var (subCategory, abilityId) = skills.GetSubcategories(category)[0];
        inventory.AddSkill(skills.GetSkillObject(category, subCategory, abilityId).GetSharedProfile(rarity)!, out _);
    }

    protected override bool CheckUseSpecial() => Special.IsReady && (Special.IsOnTheWay || Hazards.CheckIfInDamageableRange());

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 30);

    private (Vector3 Center, float Radius) ChooseArea()
    {
        var range = BotProfile.GuardSeekPlayerIsInRangeRadius;
        // With a limit of 30, the first 30 calls without a player in range return the base area,
        // and the 31st is the first to search.
        if (IsAnybodyWithin(range))
            _plansWithoutPlayer = 0;
        else if (++_plansWithoutPlayer > PlansUntilSearch && FindUnguarded(range) is var player && player.Exists())
            return (player.Transform.Position, range);

        return base.GetRandomClosestPoint();
    }

    private bool IsAnybodyWithin(float range)
    {
        var players = Referee.PlayersCollection.AllInGamePlayers;
        for (var i = 0; i < players.Count; i++)
        {
            var place = players[i].Transform.Position;
            // Compares squares, so no root is needed; a player exactly at the range counts. One
            // standing where the red zone is not safe is ignored, however near.
            if (Vector3.DistanceSquared(place, Transform.Position) <= range * range && Safety.IsRedZoneSafe(place))
                return true;
        }

        return false;
    }

    private SceneObject? FindUnguarded(float range)
    {
        SceneObject? nearest = null;
        foreach (var player in Core.BotCommonData.GetPlayersNotInGuardRange(range, Safety, Tick))
        {
            // The first existing player is taken because nearest is still null. At equal distance,
            // the later one wins.
            if (player.Exists() && (!nearest.Exists() || DistanceTo(player) <= DistanceTo(nearest)))
                nearest = player;
        }

        return nearest;
    }

    /// <summary>
    /// The result is squared, which is enough for ordering (3 and 4 units give 9 and 16) but must
    /// not be compared with a plain range.
    /// </summary>
    private float DistanceTo(SceneObject player) => Vector3.DistanceSquared(player.Transform.Position, Transform.Position);
}

/// <summary>The legendary guard, who carries three unique weapons.</summary>
[Reusable]
public sealed partial class GuardUniqueBotController : GuardBotController
{
    public void SetupWeapons()
    {
        var inventory = GetComponent<GuardInventoryController>()!;
        // Next(2) yields 0 or 1, so bow and spear are equally likely.
        var main = GameCore.GameRandom.Next(2) == 1 ? SkillCategory.Bow : SkillCategory.Spear;
        inventory.ChangeBehaviour(main);
        foreach (var category in (SkillCategory[])[main, SkillCategory.Bomb, SkillCategory.Gun])
            Give(inventory, category, SkillRarity.Unique);
    }
}
