namespace Game.Match.Weapons;

/// <summary>Shows that a barrel bursts.</summary>
public interface IBarrelDestroyObserver
{
    void OnBarrelDestroy();
}
