namespace Game.Match.Animals;

/// <summary>Shows or sounds, on clients, how a nest ends.</summary>
public interface IEggLandmineObserver
{
    /// <summary>Somebody has stepped on it.</summary>
    void OnActivate(bool isAlly);

    /// <summary>Nobody has.</summary>
    void OnDied();
}

/// <summary>Lays other nests than the usual ones for its salamander.</summary>
public interface IEggCustomTemplateProvider
{
    bool Enabled { get; }

    EggLandmineControllerBase GetEgg();
}
