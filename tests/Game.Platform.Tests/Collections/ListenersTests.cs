/*
 * Shows that a walk over Listeners keeps to the listeners present when it began: the first
 * listener removes the second and adds a third while being called, and both changes take effect in
 * the following call.
 */
using Game.Platform.Collections;

namespace Game.Platform.Tests.Collections;

public class ListenersTests
{
    [Fact]
    public void Whoever_comes_or_goes_during_a_call_counts_from_the_next_one_on()
    {
        var heard = "";
        var listeners = new Listeners<Action>();
        Action late = () => heard += "L", second = () => heard += "2";
        listeners.Add(() =>
        {
            heard += "1";
            listeners.Remove(second);
            listeners.Add(late);
        });
        listeners.Add(second);
        Call();
        Assert.Equal("12", heard);

        heard = "";
        Call();
        Assert.Equal("1L", heard);

        void Call()
        {
            foreach (var listener in listeners)
                listener();
        }
    }
}
