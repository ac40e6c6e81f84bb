using Engine.Network;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Players;

/// <summary>The networked root of a player's object; its network id identifies the player.</summary>
public partial class PlayerController : GameNetworkBehaviour
{
    /// <summary>What the match knows of the player; none before the set-up. Tell the clients of changes with <see cref="RefreshProfile"/>.</summary>
    public PlayerProfile? Profile { get; private set; }

    public string? PlayerId => Profile?.PlayerId;

    public bool IsGuard => Profile?.CharacterKey.Contains("guard", StringComparison.Ordinal) == true;

    /// <summary>One of the rare guards with legendary weapons.</summary>
    public bool IsGuardUnique => IsGuard && Profile!.CharacterKey.Contains("unique", StringComparison.Ordinal);

    /// <summary>A minion or a carried child.</summary>
    public bool IsChild => ParentNetId != 0;

    [Sync] private partial ProfileDataStruct ProfileData { get; set; }

    [Sync] public partial bool IsBot { get; set; }

    /// <summary>Its name is a localization key.</summary>
    [Sync] public partial bool IsNpc { get; set; }

    /// <summary>Whose minion or child it is; 0 for a player of its own.</summary>
    [Sync] public partial uint ParentNetId { get; set; }

    /// <summary>The player's weapon carries poison, for everybody to see.</summary>
    [Sync] public partial bool HasPoisonWeaponBuff { get; set; }

    /// <summary>What the player's map shows beyond the usual.</summary>
    [Sync] public partial MiniMapModifier MiniMapModifier { get; private set; }

    /// <summary>On the server, gives the player a profile.</summary>
    public void SetupProfile(PlayerProfile profile)
    {
        Profile = profile;
        RefreshProfile();
    }

    /// <summary>On the server, sends the profile as it is now.</summary>
    public void RefreshProfile()
    {
        if (Profile is { } profile)
            ProfileData = profile.GetProfileData();
    }

    protected override void StartClientCallback() => ReadProfile();

    private void OnProfileDataChanging(ProfileDataStruct data)
    {
        ProfileData = data;
        ReadProfile();
    }

    private void ReadProfile()
    {
        if (!IsServer && ProfileData.Data.Length > 0)
            Profile = new PlayerProfile(ProfileData);
    }
}
