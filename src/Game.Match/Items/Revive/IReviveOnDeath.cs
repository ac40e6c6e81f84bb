namespace Game.Match.Items;

/// <summary>Hears that its player brings himself back to life.</summary>
public interface IReviveOnDeath
{
    void OnReviveOnDeathUsed();
}
