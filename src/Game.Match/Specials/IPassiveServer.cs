using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Hears, on the server, that its player's passive skill has acted.</summary>
public interface IPassiveServer
{
    void OnPassiveUsed(SkillSubCategory passive);
}
