namespace Game.Match.Health;

/// <summary>Wants to know the player of this program.</summary>
public interface IMainPlayerDependencyInjector
{
    void SetupMainPlayerHolder(MainPlayerHolder mainPlayerHolder);
}
