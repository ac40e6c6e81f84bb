namespace Game.Match.Weapons;

/// <summary>An attack that abilities may start; its template has the name of its class.</summary>
public interface ISpawnable
{
    /// <summary>On the server, says what it is before it is spawned.</summary>
    void Setup(AbilitySystemWeaponProperties properties);
}
