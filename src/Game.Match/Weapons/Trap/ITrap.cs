using System.Numerics;

namespace Game.Match.Weapons;

/// <summary>Called when a trap closes, with the place where it bites.</summary>
public interface ITrap
{
    void ActivateTrap(Vector3 position);
}
