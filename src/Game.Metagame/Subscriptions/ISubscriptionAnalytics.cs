namespace Game.Metagame.Subscriptions;

/// <summary>Hears of subscribers who have trouble with paying.</summary>
public interface ISubscriptionAnalytics
{
    void ChangeSubscriptionOnHoldState(bool onHold)
    {
    }
}
