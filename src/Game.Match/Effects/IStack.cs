using Game.Match.Status;

namespace Game.Match.Effects;

/// <summary>Shows how often a status has added up on its object.</summary>
public interface IStack
{
    void OnStackChange(StackType type, int stacks);
}
