/*
 * Checks the rules by which messages reach their listeners: order, repeated adding, changes during
 * a sending, kinds of events and failures. Listeners leave their mark in a local string or
 * counter, which then shows who was called and, in the string, in which order.
 */
namespace Parlour.Tests;

public class MessageTests
{
    [Fact]
    public void A_listener_stands_once_in_its_chain_at_the_place_of_its_last_adding()
    {
        using var game = new TestGame();
        var heard = "";
        Action<object?> a = _ => heard += "a", b = _ => heard += "b";
        Message.AddListener(MsgType.USE_TIP, a);
        Message.AddListener(MsgType.USE_TIP, b);
        Message.AddListener(MsgType.USE_TIP, a);
        // The second adding has moved a behind b, so this gives "ba"; with b gone the next sending
        // adds "a".
        Message.Send(MsgType.USE_TIP);
        Message.RemoveListener(MsgType.USE_TIP, b);
        Message.RemoveListener(MsgType.USE_TIP, b);
        Message.Send(MsgType.USE_TIP);
        Assert.Equal("baa", heard);
    }

    [Fact]
    public void What_listeners_change_counts_from_the_next_sending()
    {
        using var game = new TestGame();
        var heard = "";
        Action<object?> late = _ => heard += "late ", gone = _ => heard += "gone ";

        Message.AddListener(MsgType.USE_TIP, _ =>
        {
            Message.AddListener(MsgType.USE_TIP, late);
            Message.RemoveListener(MsgType.USE_TIP, gone);
        });

        Message.AddListener(MsgType.USE_TIP, gone);
        Message.Send(MsgType.USE_TIP);
        // The first sending still called gone and not yet late; this one does the reverse.
        Message.Send(MsgType.USE_TIP);
        Assert.Equal("gone late ", heard);
    }

    [Fact]
    public void Events_of_one_number_but_of_another_kind_are_others()
    {
        var heard = 0;
        var table = new EventTable();
        table.Add(MsgType.BACK_MENU_CLICK, _ => heard++);
        // The number is the same, yet the enum type differs, and the table must tell them apart by
        // it.
        table.Send((CharEvent)(int)MsgType.BACK_MENU_CLICK);
        Assert.Equal(0, heard);
    }

    [Fact]
    public void A_failure_ends_the_chain_and_reaches_the_sender()
    {
        using var game = new TestGame();
        var heard = 0;
        Message.AddListener(MsgType.USE_TIP, _ => throw new InvalidOperationException());
        Message.AddListener(MsgType.USE_TIP, _ => heard++);
        Assert.Throws<InvalidOperationException>(() => Message.Send(MsgType.USE_TIP));
        // The listener behind the one that threw must not have been called.
        Assert.Equal(0, heard);
    }
}
