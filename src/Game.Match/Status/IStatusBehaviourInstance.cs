namespace Game.Match.Status;

/// <summary>One status on one player, in the hands of whoever applied it.</summary>
public interface IStatusBehaviourInstance
{
    /// <summary>Ends it with the next tick.</summary>
    void Remove();

    /// <summary>Makes it last longer; one without an end gets one.</summary>
    void AddTicksToDuration(int ticks);

    /// <param name="ticks">None lasts for good.</param>
    void SetTicksDuration(int? ticks);
}
