using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Observes, on the server, the effects of its player's passive skill.</summary>
public interface IPassiveServer
{
    void OnPassiveUsed(SkillSubCategory passive);
}
