using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Observes, on the server, the start and end of its player's specials.</summary>
public interface IActiveSkillProgress
{
    void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput);

    void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason);
}
