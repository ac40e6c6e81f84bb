/*
 * Checks the limits for letters to the support desk: a letter needs some text, a text of 1001
 * characters is too long, and ten a day are accepted.
 */
using Game.Account.Routes;
using Game.Account.Support;
using Protos;

namespace Backend.Tests.Support;

public sealed class SupportTicketTests : ServerTest
{
    [Fact]
    public async Task Ten_letters_a_day_are_kept_and_none_that_is_empty_or_endless()
    {
        var desk = ISupportTickets.Over(await Login());
        await Refuses(() => desk.CreateTicket(new SupportTicket { Form = 1 }));
        await Refuses(() => desk.CreateTicket(new SupportTicket { Fields = { [1] = new string('a', 1001) } }));
        // All ten are accepted after the two refusals above, so refused letters do not count. The
        // eleventh fails until a day has passed.
        for (var i = 0; i < 10; i++)
            await desk.CreateTicket(new SupportTicket { Form = 1, Fields = { [1] = "My chest is empty." } });

        await Refuses(() => desk.CreateTicket(new SupportTicket { Form = 1, Fields = { [1] = "Still." } }));
        Wait(24 * 60 * 60);
        await desk.CreateTicket(new SupportTicket { Form = 1, Fields = { [1] = "Still." } });
    }
}
