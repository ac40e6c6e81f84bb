namespace Game.Match.Weapons;

/// <summary>Defines the shapes on the ground that show a skill's aim.</summary>
/// <remarks><see cref="AimsAttribute"/> and <see cref="AimsSpecialAttribute"/> name the skills. Ability graphs name their hints themselves.</remarks>
public abstract partial class SkillHint : IContentRecord
{
    /// <summary>Whether the push of the stick changes the distance at which the skill hits.</summary>
    public virtual bool FollowsPush => false;

    /// <summary>Draws the hint. Called in every frame of the aim.</summary>
    public abstract void Show(SkillHintRenderer ground, in AimedSkill skill);
}
