using Google.Protobuf;

namespace Game.Account.RemoteActions;

/// <summary>Provides the game's values to criteria, by names that the game defines. Criteria can read nothing else.</summary>
public interface ILiveOpsCriteriaFieldFetcher
{
    /// <summary>Returns a single value, "~name" in criteria; null for an unknown name.</summary>
    CriteriaField? Fetch(string name);

    /// <summary>Returns a list, "*name" in criteria; null for an unknown name.</summary>
    IReadOnlyList<CriteriaField>? FetchArray(string name);

    /// <summary>Returns a message whose fields criteria can read by name, as in "~name.trophies"; null for an unknown name.</summary>
    IMessage? AutoFetch(string name);
}
