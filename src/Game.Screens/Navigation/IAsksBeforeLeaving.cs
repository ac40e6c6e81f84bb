namespace Game.Screens.Navigation;

/// <summary>A page that can refuse to be left: a request is on its way, or the player would lose something.</summary>
internal interface IAsksBeforeLeaving
{
    /// <returns>False if the player has to stay. The page then tells the reason itself, or lets the player go a moment later.</returns>
    bool MayLeave();
}
