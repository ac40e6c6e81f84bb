/*
 * Draws the aiming hint for both minion commands: an arc to the target place, then a circle and a
 * sign there. The colour comes from a trial run of the target search of the player's own
 * MinionCommandController.
 */
using System.Numerics;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Specials;

/// <summary>Shows the place to which minions are sent. The colours of circle and sign tell what they will do there.</summary>
[AimsSpecial(SkillSubCategory.RatCommand)]
[AimsSpecial(SkillSubCategory.OxpeckerCommand)]
public sealed partial class CommandHint : SkillHint
{
    private static readonly Color Attack = new(1, 0.32f, 0.28f, 0.95f);
    private static readonly Color Defense = new(0.42f, 0.88f, 1, 0.95f);

    public override bool FollowsPush => true;

    public override void Show(SkillHintRenderer ground, in AimedSkill skill)
    {
        // The push scales the range: a range of 10 at half push reaches 5 at most, and less if an
        // obstacle is in the way.
        var distance = ground.FreeRay(skill.Ahead, skill.Range * skill.Push, GameplayHelper.ObstacleMask);
        var place = skill.Ahead * distance;
        var isOxpecker = skill.Profile.SubCategory == SkillSubCategory.OxpeckerCommand;
        // The place is relative to the hint's origin, but the search needs a world position.
        var color = FindColor(skill, ground.Origin + place, isOxpecker);
        ground.ShowArc(skill.Ahead, distance);
        ground.ShowCircle(place, skill.Radius, GameplayHelper.ObstacleMask, color: color);
        ground.ShowSign(place, isOxpecker ? "bird_sign" : "rat_sign", color);
    }

    /// <summary>Searches as the minions will do; null if they will find nobody.</summary>
    private static Color? FindColor(in AimedSkill skill, Vector3 place, bool isOxpecker)
    {
        // Without command data the id is 0; if no controller is found for it, the hint gets no
        // colour of its own.
        var player = skill.Aim is SpecialCommandHintProperties command ? command.PlayerNetId : 0;
        var minions = GameNetworkHelper.GetObjectFromNetIdValue<MinionCommandController>(player);
        if (!minions.Exists())
            return null;

        var target = minions.TargetFinder.CheckForAvailableTargets(player, place, skill.Radius, out var isAlly, out var isSelf, isBotAttacker: isOxpecker);
        return !target.Exists() ? null : isAlly || isSelf ? Defense : Attack;
    }
}
