namespace Game.Match.Visibility;

/// <summary>Hears on clients when everybody can see its character, wherever that hides.</summary>
public interface IForceVisibilityObserver
{
    void OnForceVisibility(bool force);
}
