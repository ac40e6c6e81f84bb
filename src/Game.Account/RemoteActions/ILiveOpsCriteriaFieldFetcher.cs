using Google.Protobuf;

namespace Game.Account.RemoteActions;

/// <summary>Gives criteria the values that only the game knows, by names that it chooses. Whoever writes criteria gets nothing else.</summary>
public interface ILiveOpsCriteriaFieldFetcher
{
    /// <summary>A single value, "~name" in criteria; none for a name that the game does not know.</summary>
    CriteriaField? Fetch(string name);

    /// <summary>A list, "*name" in criteria.</summary>
    IReadOnlyList<CriteriaField>? FetchArray(string name);

    /// <summary>A message whose fields criteria read by their names, as in "~name.trophies".</summary>
    IMessage? AutoFetch(string name);
}
