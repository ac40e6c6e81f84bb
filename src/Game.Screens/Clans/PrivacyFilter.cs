/*
 * Turns a choice of clan privacy into the text key that names it and into a test of a clan's
 * approval setting.
 */
namespace Game.Screens.Clans;

/// <summary>Selects clans that anybody can join, clans with applications, or both.</summary>
public enum PrivacyFilter
{
    Open,
    ByRequest,
    OpenAndByRequest,
}

public static class PrivacyFilterExtension
{
    extension(PrivacyFilter filter)
    {
        public string NameKey => filter switch
        {
            PrivacyFilter.Open => "clan_type_open",
            PrivacyFilter.ByRequest => "clan_by_request",
            PrivacyFilter.OpenAndByRequest => "clan_open_and_by_request",
            _ => throw new ArgumentOutOfRangeException(nameof(filter)),
        };

        // Open needs true and ByRequest needs false, so ByRequest rejects a clan that approves
        // automatically; OpenAndByRequest accepts both.
        public bool Fits(bool autoApproves) => filter == PrivacyFilter.OpenAndByRequest || autoApproves == (filter == PrivacyFilter.Open);
    }
}
