using System.Numerics;

namespace Game.Match.Weapons;

/// <summary>Hears that a trap closes, and where it bites.</summary>
public interface ITrap
{
    void ActivateTrap(Vector3 position);
}
