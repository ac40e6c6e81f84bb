using Game.Match.Status;

namespace Game.Match.Effects;

/// <summary>Component that shows how many times a status has stacked on its object.</summary>
public interface IStack
{
    void OnStackChange(StackType type, int stacks);
}
