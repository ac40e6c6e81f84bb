namespace Game.Match.Weapons;

/// <summary>Shows an attack that strikes in waves.</summary>
public interface IWave
{
    /// <param name="wave">Which one, from 0.</param>
    void OnWave(int wave);
}
