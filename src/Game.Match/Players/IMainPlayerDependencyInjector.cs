namespace Game.Match.Players;

/// <summary>Wants to know the player of this program.</summary>
public interface IMainPlayerDependencyInjector
{
    void SetupMainPlayerHolder(MainPlayerHolder mainPlayerHolder);
}
