using Engine.Ui;

namespace Game.Screens.Home;

/// <summary>The places at home from which one comes to other features. What stands there, <c>MainMenuView.xml</c> says.</summary>
public enum DoorPlace
{
    Profile,
    Rankings,
    Friends,
    Clan,
    Events,
    Album,
    Tower,
    Map,
    Blast,
    SpinWheel,
    LuckySpin,
}

/// <summary>Marks a feature's door at home, which is shown at that place while it is open.</summary>
public sealed class DoorAttribute(DoorPlace place) : ClassAttribute<Door, DoorPlace>(place);

/// <summary>What a feature tells of its button at home. Whatever it reads, the button follows.</summary>
/// <remarks>Nobody is asked during the tutorial, when there are no doors, and a player who has told his team that he is ready does not get through.</remarks>
public abstract class Door
{
    /// <summary>There is something behind it for this player.</summary>
    public abstract bool IsOpen { get; }

    /// <summary>The player still lacks something for it, and reads behind the door what that is.</summary>
    public virtual bool IsLocked => false;

    /// <summary>How many things wait for him there.</summary>
    public virtual int News => 0;

    /// <summary>Until when one can go there, in Unix seconds of the server's time; without that no time is shown.</summary>
    public virtual long? Ends => null;

    /// <summary>A picture in place of the usual one, as that of the event which is on.</summary>
    public virtual Sprite? Picture => null;

    public abstract void Enter();

    /// <summary>The player has come home, open or not: the moment to ask the server for what the door shows.</summary>
    public virtual void Refresh()
    {
    }

    /// <summary>The player sees the door, once each time that he comes home or that it opens.</summary>
    public virtual void OnSeen()
    {
    }
}
