namespace Game.Match.Weapons;

/// <summary>An attack that abilities may start. Its template has the name of its class.</summary>
public interface ISpawnable
{
    /// <summary>On the server, sets the properties before the attack is spawned.</summary>
    void Setup(AbilitySystemWeaponProperties properties);
}
