namespace Game.Match.Status;

/// <summary>One application of a status, for the caller who applied it.</summary>
public interface IStatusBehaviourInstance
{
    /// <summary>Ends the application in the next tick.</summary>
    void Remove();

    /// <summary>Extends the application. An application without an end then ends after these ticks.</summary>
    void AddTicksToDuration(int ticks);

    /// <param name="ticks">Duration in ticks; null for no end.</param>
    void SetTicksDuration(int? ticks);
}
