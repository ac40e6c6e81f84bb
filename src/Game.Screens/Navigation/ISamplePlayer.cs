using Game.Account;

namespace Game.Screens.Navigation;

/// <summary>Replaces the player of the screens' own samples. While this service exists, all screens that are opened on their own show its player.</summary>
public interface ISamplePlayer
{
    /// <param name="account">The account as the screen's own sample has filled it.</param>
    void Furnish(PlayerAccount account);
}
