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
        const float searchRadius = 3.5f;
        var distance = ground.FreeRay(skill.Ahead, skill.Range * skill.Push, GameplayHelper.ObstacleMask);
        var place = skill.Ahead * distance;
        var isOxpecker = skill.Profile.SubCategory == SkillSubCategory.OxpeckerCommand;
        var player = skill.Aim is SpecialCommandHintProperties command ? command.PlayerNetId : 0;
        var target = ground.TargetFinder.CheckForAvailableTargets(player, ground.Origin + place, searchRadius, out var isAlly, out var isSelf, isBotAttacker: isOxpecker);
        ground.ShowArc(skill.Ahead, distance);
        Color? color = !target.Exists() ? null : isAlly || isSelf ? Defense : Attack;
        ground.ShowCircle(place, skill.Radius, GameplayHelper.ObstacleMask, color: color);
        ground.ShowSign(place, isOxpecker ? "bird_sign" : "rat_sign", color);
    }
}
