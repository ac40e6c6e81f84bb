namespace Game.Match.Weapons;

/// <summary>Called when its barrel breaks.</summary>
public interface IBarrelDestroyObserver
{
    void OnBarrelDestroy();
}
