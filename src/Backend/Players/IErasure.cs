namespace Backend.Players;

/// <summary>A feature's part in deleting an account: removes data outside the account itself. Like a handler,
/// it is constructed from the <see cref="Hosting.Visit"/>, and a handler may implement it.</summary>
internal interface IErasure
{
    /// <summary>Removes the player from everything that other players see.</summary>
    void Erase();
}
