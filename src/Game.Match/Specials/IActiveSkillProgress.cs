using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Hears, on the server, when a special of its player begins and ends.</summary>
public interface IActiveSkillProgress
{
    void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput);

    void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason);
}
