namespace Orvane;

/// <summary>What she has for the index knight. A dot tells of presents that came after she last looked.</summary>
public sealed partial class MainUI
{
    private static PersistentData_int SeenPresents => new(GameManager.PlayerKey + "_Presents", 0);

    private static int Presents => Players.Client.Gifts?.Sum(static gift => gift.Num) ?? 0;

    private void DisplayPresents()
    {
        // What she has given away is no longer counted.
        if (Presents < SeenPresents.Get()) SeenPresents.Set(Presents);
        Btn_Gift.Node.Active = Presents > 0 && Players.GetIndexKnight() is not null;
        ShowTip(Btn_Gift, Presents > SeenPresents.Get());
    }

    private void ChoosePresent()
    {
        SeenPresents.Set(Presents);
        DisplayPresents();
        GM.facade.Send(Notices.OpenGiftPop);
        // He stays for his thanks.
        Receive(Players.GetIndexKnight()?.Code);
        Sheets.Open<GiftPop>(new GiftPopVO(() => Receive(null), null, null));
    }
}
