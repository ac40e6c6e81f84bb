namespace Game.Match.Items;

/// <summary>A component that is notified when its player revives without help.</summary>
public interface IReviveOnDeath
{
    void OnReviveOnDeathUsed();
}
