using Game.Account;

namespace Game.Screens.Navigation;

/// <summary>Somebody else than the one whom the screens' own samples describe. Once he is there, all screens that are opened on their own show him.</summary>
public interface ISamplePlayer
{
    /// <param name="account">As the screen's sample has left it.</param>
    void Furnish(PlayerAccount account);
}
