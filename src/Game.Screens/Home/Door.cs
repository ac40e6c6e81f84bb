using Engine.Ui;

namespace Game.Screens.Home;

/// <summary>The places on the home screen with buttons to other features. <c>MainMenuView.xml</c> defines their positions.</summary>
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

/// <summary>Marks the door of a feature. The home screen shows it in this place while it is open.</summary>
public sealed class DoorAttribute(DoorPlace place) : ClassAttribute<Door, DoorPlace>(place);

/// <summary>The state of a feature's button on the home screen. The button follows every value that the properties read.</summary>
/// <remarks>There are no doors during the tutorial. A player who is marked as ready in a team cannot go through them.</remarks>
public abstract class Door
{
    /// <summary>Whether the feature exists for this player, so that the button is shown.</summary>
    public abstract bool IsOpen { get; }

    /// <summary>Whether the player cannot use the feature yet. The screen behind the door explains why.</summary>
    public virtual bool IsLocked => false;

    /// <summary>The number of things to do there.</summary>
    public virtual int News => 0;

    /// <summary>The end of the feature's present period, in Unix seconds of the server's clock; none to show no time.</summary>
    public virtual long? Ends => null;

    /// <summary>A picture in place of the usual one, such as that of the running event.</summary>
    public virtual Sprite? Picture => null;

    public abstract void Enter();

    /// <summary>Runs on each visit to the home screen, after the end of the present period and at midnight, for open and closed doors. The place for requests to the server.</summary>
    public virtual void Refresh()
    {
    }

    /// <summary>Runs when the player sees the door: once per visit to the home screen, and when it opens during a visit.</summary>
    public virtual void OnSeen()
    {
    }
}
