using Engine.Network;

namespace Game.Match.Players;

/// <summary>The data of a player or a skill in a match, in a form that can be sent.</summary>
public abstract partial class BaseProfile
{
    [Dependency] private partial NetworkSession Session { get; }

    public abstract void Serialize(NetworkWriter writer);

    public abstract void Deserialize(NetworkReader reader);

    public ProfileDataStruct GetProfileData()
    {
        using var writer = Session.Writers.Rent();
        Serialize(writer);
        return new ProfileDataStruct(writer.ToArray());
    }

    public void SetProfileData(ProfileDataStruct data) => Deserialize(new NetworkReader(data.Data));
}
