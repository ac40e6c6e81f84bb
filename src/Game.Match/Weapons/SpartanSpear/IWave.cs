namespace Game.Match.Weapons;

/// <summary>Shows an attack that hits in waves.</summary>
public interface IWave
{
    /// <param name="wave">The number of the wave, from 0.</param>
    void OnWave(int wave);
}
