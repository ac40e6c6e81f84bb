using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows its player where a skill would land.</summary>
public interface IHintWeapon
{
    void ShowHint(SkillProfile profile, SkillHintProperties properties);

    void HideAllHints();
}
