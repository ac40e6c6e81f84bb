using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Hears, on the server, that its player's special begins.</summary>
public interface ISpecialServer
{
    void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill);
}
