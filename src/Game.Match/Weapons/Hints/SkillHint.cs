namespace Game.Match.Weapons;

/// <summary>Knows which shapes on the ground show where a skill will strike.</summary>
/// <remarks><see cref="AimsAttribute"/> and <see cref="AimsSpecialAttribute"/> say for which; ability graphs name theirs.</remarks>
public abstract partial class SkillHint : IContentRecord
{
    /// <summary>The skill strikes the nearer the less the stick is pushed.</summary>
    public virtual bool FollowsPush => false;

    /// <summary>Draws the hint anew, in every frame in which the player aims.</summary>
    public abstract void Show(SkillHintRenderer ground, in AimedSkill skill);
}
