namespace Game.Match.Specials;

/// <summary>A special that its player can use again while it is active, to change it.</summary>
public interface ISustainedSkill
{
    bool IsActive { get; }
}
