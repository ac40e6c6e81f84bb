namespace Backend.Players;

/// <summary>What a feature does when a player deletes his account, beside what his own account holds. Like a handler, it is made from the <see cref="Hosting.Visit"/>; a handler may be one.</summary>
internal interface IErasure
{
    /// <summary>Removes the player from wherever others would find him.</summary>
    void Erase();
}
