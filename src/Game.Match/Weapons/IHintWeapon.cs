using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows its player where an aimed skill will hit.</summary>
public interface IHintWeapon
{
    void ShowHint(SkillProfile profile, SkillHintProperties properties);

    void HideAllHints();
}
