namespace Game.Match.Animals;

/// <summary>Component that is notified on clients when a nest ends.</summary>
public interface IEggLandmineObserver
{
    /// <summary>Called when a player has triggered the nest.</summary>
    void OnActivate(bool isAlly);

    /// <summary>Called when the nest's time is over or its owner has died.</summary>
    void OnDied();
}

/// <summary>Component that provides other nests than the standard one.</summary>
public interface IEggCustomTemplateProvider
{
    bool Enabled { get; }

    EggLandmineControllerBase GetEgg();
}
