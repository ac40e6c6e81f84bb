namespace Game.Match.Visibility;

/// <summary>Called on clients when its character becomes visible in every hiding place, and when this ends.</summary>
public interface IForceVisibilityObserver
{
    void OnForceVisibility(bool force);
}
