namespace Game.Match.Specials;

/// <summary>A special that its player can use again, and change, while it lasts.</summary>
public interface ISustainedSkill
{
    bool IsActive { get; }
}
