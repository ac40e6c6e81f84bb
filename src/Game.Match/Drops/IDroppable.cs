using System.Numerics;

namespace Game.Match.Drops;

/// <summary>Component that shows changes of its item on a client.</summary>
public interface IDroppable
{
    /// <summary>The item is now another skill.</summary>
    void OnChangeSkillProfile();

    /// <summary>The item flies from the player who lost it to its new position.</summary>
    void OnPlayerDrop(Vector3 newPosition, Vector3 lastPosition);

    /// <summary>A special pulls the item.</summary>
    void OnMoveDrop(Vector3 newPosition, Vector3 lastPosition);
}
