using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Observes, on the server, the start of its player's specials.</summary>
public interface ISpecialServer
{
    void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill);
}
