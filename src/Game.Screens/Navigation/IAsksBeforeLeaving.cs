namespace Game.Screens.Navigation;

/// <summary>A page that has to be asked before the player goes from it to another: something is on its way, or he would give something up.</summary>
internal interface IAsksBeforeLeaving
{
    /// <returns>False if the page has said why, or keeps him for a moment.</returns>
    bool MayLeave();
}
