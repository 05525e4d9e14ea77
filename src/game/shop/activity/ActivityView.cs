/*
 * Runs a board with two tabs, activities and news, whose list buttons share one dictionary and
 * whose panes are made on first use and kept. initView draws the known ActivityInfoRP, if there is
 * one, and asks for fresh state and news; flushData then adds missing buttons, redraws the panes
 * and sets the red dots. A tap goes through listBtnClick, which moves the highlight, to
 * showActPane, which fades panes and background. curTab, curActList and preActName carry the
 * selection, and an empty curActList means that nothing is selected.
 */
using System.Collections;
using Orvane;
using Orvane.Engine;

namespace myspace;

/// <summary>
/// The notice board of the lamp street: what goes on, each activity with a pane of its own, and the news.
/// A tap beside the board closes it.
/// </summary>
public sealed class ActivityView : BaseView
{
    public const string NAME = "ActivityView";

    private const string Module = "activity";
    private const string NewsTab = "news";
    private const string ActivityTab = "actList";
    private const string NewsKey = "news_partner";
    private const int MostNews = 5;
    private const int PaneDepth = 33;
    private const float FadeTime = 0.2f;
    private const int Top = 366;
    private const int Bottom = -443;

    /// <summary>The template of each activity's pane.</summary>
    [SameInEveryRun]
    private static readonly Dictionary<string, string> templates = new()
    {
        [ActivityProxy.Act_FirstPay] = "firstPayPane",
        [ActivityProxy.Act_Sign] = "signPane",
        [ActivityProxy.Act_Code] = "codePane",
        [ActivityProxy.Act_SumPay] = "sumPayPane",
        [ActivityProxy.Act_SevenDayLogin] = "sevenDayLoginPane",
        [ActivityProxy.Act_Vip_Month] = "vipMonthPane",
        [ActivityProxy.Act_Vip_Week] = "vipWeekPane",
        [ActivityProxy.Act_VesUpdate] = "vesUpdatePane",
        [ActivityProxy.Act_Sale] = "salePane",
        [ActivityProxy.News_Com] = "newsPane",
    };

    /// <summary>
    /// Holds activity buttons under their activity key and news buttons under news_partner1,
    /// news_partner2 and so on, so code that wants activities alone filters by templates.
    /// </summary>
    private readonly Dictionary<string, ListBtn> actListBtnDic = [];
    /// <summary>
    /// One pane for each activity key, while all news entries share the one under NewsTab.
    /// </summary>
    private readonly Dictionary<string, Node> panes = [];
    private ActivityProxy proxy = null!;
    private List<NewsEntry> news = [];
    private string curTab = ActivityTab;
    private string curActList = "";
    /// <summary>
    /// Kept when the player leaves for the news, because curActList is emptied then; ShowActivity
    /// reads it on the way back.
    /// </summary>
    private string preActName = "";

    [Child("info")] private Node infoGO = null!;
    [Child("info/actBG/picture")] private PictureWidget actBGTex = null!;
    [Child("info/actBG/before")] private PictureWidget lastBGTex = null!;
    [Child("info/actBtn")] private TabBtn actBtn = null!;
    [Child("info/newsBtn")] private TabBtn newsBtn = null!;
    [Child("info/actListBtnPane")] private Node actListBtnPaneGO = null!;
    [Child("info/actListBtnPane/scrollPane")] private Node scrollPaneGO = null!;
    [Child("info/actListBtnPane/scrollPane/listBtn")] private ListBtn listBtn = null!;
    [Child("info/newsListBtnPane")] private Node newsListBtnPaneGO = null!;

    public override void initView(Proxy proxy)
    {
        base.initView(proxy);
        this.proxy = (ActivityProxy)proxy;
        actBtn.setInfo("tabBtn", "活动中心");
        newsBtn.setInfo("tabBtn", "新闻中心");
        actBtn.setChoose();
        Sheets.WhenTapped(this, actBtn.Node, () => tabClick(ActivityTab));
        Sheets.WhenTapped(this, newsBtn.Node, () => tabClick(NewsTab));
        listBtn.Node.Active = newsListBtnPaneGO.Active = false;
        PageManager.Instance?.ShowCorners(false);
        AskNews();
        // What is known shows at once, and the server tells the rest.
        if (ActivityProxy.Info is { } info) flushData(info);
        ActivityProxy.Ask();
    }

    public override void Back()
    {
        PageManager.Instance?.ShowCorners(true);
        Close();
    }

    /// <summary>Shows how things stand.</summary>
    public void flushData(ActivityInfoRP record)
    {
        // Comes first, since the loop over the buttons below can set a red dot only on buttons
        // that exist, and the dot of actBtn sums up theirs.
        CreateList(record);
        foreach (var pane in panes.Values) pane.Get<ActivityPane>()?.Draw(record);
        foreach (var (key, button) in actListBtnDic) button.redPot = ActivityProxy.HasAward(key);
        actBtn.redPot = checkIsAnyAwardPot();
    }

    public override void Draw()
    {
        if (ActivityProxy.Info is { } info) flushData(info);
    }

    public bool checkIsAnyAwardPot() => actListBtnDic.Values.Any(static button => button.redPot);

    protected override void Created() => Register(NAME);

    protected override bool IsBeside(float height) => height is > Top or < Bottom;

    // ---- activities

    private static bool IsOver(string key, ActivityInfoRP info) => key switch
    {
        ActivityProxy.Act_FirstPay => ActivityProxy.checkFirstPayComplete(info.FirstPayStatus),
        ActivityProxy.Act_SevenDayLogin => info.ContinueLoginGets is { } logins && ActivityProxy.checkSevenDayComplete(logins),
        ActivityProxy.Act_SumPay => info.SumPays is { } sums && ActivityProxy.checkSumPayComplete(sums),
        _ => false,
    };

    /// <summary>What is over keeps its sign until the board closes.</summary>
    private void CreateList(ActivityInfoRP info)
    {
        // The filter runs lazily, key by key, while AddButton fills actListBtnDic; that is allowed
        // because the loop walks actTabListNames and not the dictionary.
        foreach (var key in ActivityProxy.actTabListNames.Where(key => !IsOver(key, info) && proxy.btnTitle.ContainsKey(key) && !actListBtnDic.ContainsKey(key)))
        {
            // News buttons lie in the same dictionary and must not push the activities down, so
            // only keys with a template count. The first activity takes listBtn itself and later
            // ones take copies.
            var count = actListBtnDic.Keys.Count(templates.ContainsKey);
            AddButton(key, count == 0 ? listBtn : listBtn.Node.Copy().Get<ListBtn>()!, scrollPaneGO, count, proxy.btnTitle[key], key + "_btn");
        }

        if (curTab == ActivityTab && curActList.Length == 0) ShowActivity();
    }

    /// <summary>The one that she saw last, or the first.</summary>
    private void ShowActivity()
    {
        if (actListBtnDic.ContainsKey(preActName)) listBtnClick(preActName);
        else if (actListBtnDic.Keys.FirstOrDefault(templates.ContainsKey) is { } first) listBtnClick(first);
    }

    private void AddButton(string key, ListBtn button, Node parent, int index, string label, string lightStr)
    {
        // Row 0 sits at 179; the rows after it are 140 apart, so index 1 lands at 46 and index 2
        // at -94.
        ViewUtil.AddChild(parent, button.Node, -309, index == 0 ? 179 : 186 - (140 * index));
        button.Node.Name = key;
        button.Node.Active = true;
        button.setInfo(index, label, lightStr);
        button.redPot = false;
        actListBtnDic[key] = button;
        Sheets.WhenTapped(this, button.Node, () => listBtnClick(key));
    }

    private void listBtnClick(string key)
    {
        // A second tap on the open entry does nothing. Whoever wants the same key shown again has
        // to empty curActList first, as tabClick does.
        if (key == curActList) return;

        if (actListBtnDic.TryGetValue(curActList, out var last)) last.cancelChoose();
        curActList = key;
        actListBtnDic[key].setChoose();
        showActPane(key);
    }

    public void showActPane(string key)
    {
        var isNews = key.StartsWith(NewsKey, StringComparison.Ordinal);
        var pane = panes.TryGetValue(isNews ? NewsTab : key, out var made) ? made : Create(isNews ? NewsTab : key);
        foreach (var other in panes.Values.Where(other => other != pane && other.Active)) Fade(other, 0, () => other.Active = false);
        // It may still be on its way out.
        Fade(pane, 1);
        (lastBGTex.Picture, lastBGTex.Node.Active) = (actBGTex.Picture, actBGTex.Node.Active);
        // Must follow the copy to lastBGTex, which holds the outgoing picture until the fade is
        // done.
        actBGTex.Picture = GM.asset.getTexture((isNews ? NewsTab : key) + "_bg", Module);
        Fade(actBGTex.Node, 1, () => lastBGTex.Node.Active = false);
        // News keys count from 1 and the list from 0: news_partner2 leaves "2" after the prefix
        // and picks news[1].
        if (isNews) ShowNews(pane, news[int.Parse(key[NewsKey.Length..]) - 1]);
        if (key == ActivityProxy.Act_VesUpdate) StartRoutine(ShowDownloadedGround());
    }

    private Node Create(string key)
    {
        var pane = GM.asset.loadModuleComPrefab(Module, key == NewsTab ? "newsPane" : templates[key])!.Copy();
        panes[key] = pane;
        // The targets of a tuple assignment are evaluated from left to right, so Add has made the
        // panel before Get looks for it. A template with a Panel of its own keeps its settings.
        if (pane.Get<Panel>() is null) (pane.Add<Panel>().Depth, pane.Get<Panel>()!.Order) = (PaneDepth, Get<Panel>()!.Order);
        ViewUtil.AddChild(infoGO, pane, 0, 0);
        if (pane.Get<ActivityPane>() is { } own)
        {
            // Panes look up their award by btnKey while drawing, so the key has to be there before
            // Draw.
            own.btnKey = key;
            own.Draw(ActivityProxy.Info!);
        }

        return pane;
    }

    private static void Fade(Node node, float alpha, Action? done = null)
    {
        var fade = AlphaTween.Begin(node, FadeTime, alpha);
        // A hidden node fades in from nothing. This has to be read before Active is set below.
        if (!node.Active) fade.from = 0;
        fade.ResetToOrigin();
        fade.PlayForward();
        node.Active = true;
        // Drops the callback of an earlier fade-out, which would otherwise switch off a pane that
        // has just been called back.
        if (done is null) fade.onFinished.Clear();
        else fade.onFinished.Set(done);
    }

    private void HidePane()
    {
        foreach (var pane in panes.Values) pane.Active = false;
        actBGTex.Node.Active = false;
    }

    /// <summary>The operator's own picture takes the place of ours as soon as it is there.</summary>
    private IEnumerator ShowDownloadedGround()
    {
        for (var tries = 0; tries < 3; tries++)
        {
            // Another choice during the wait ends the search, so a late picture can't land behind
            // a different pane.
            if (curActList != ActivityProxy.Act_VesUpdate) yield break;

            if (NewsPictures.Load(Main.VersionText("act_ves_bg")) is { } picture)
            {
                actBGTex.Picture = picture;
                yield break;
            }

            yield return new WaitForSeconds(1);
        }
    }

    // ---- tabs and news

    private void tabClick(string tab)
    {
        // Without activity info the tabs stay put, since Create draws with ActivityProxy.Info.
        if (tab == curTab || ActivityProxy.Info is null) return;

        curTab = tab;
        var isNews = tab == NewsTab;
        (isNews ? actBtn : newsBtn).cancelChoose();
        (isNews ? newsBtn : actBtn).setChoose();
        actListBtnPaneGO.Active = !isNews;
        newsListBtnPaneGO.Active = isNews;
        if (isNews) preActName = curActList;
        if (actListBtnDic.TryGetValue(curActList, out var last)) last.cancelChoose();
        curActList = "";
        HidePane();
        if (isNews) OpenNews();
        else ShowActivity();
    }

    private void AskNews()
    {
        var server = GM.isEvaluating ? Uri.EscapeDataString(ViewUtil.getLoginCacheByStr(Config.ReadOnly_serverNO)) : "test";
        WWWPost.GETSend($"{GM.ActNoticeURL}{server}&partner={Uri.EscapeDataString(PlatformSDK.platform)}", text =>
        {
            // The board may have been closed meanwhile.
            if (!this.Alive() || !IsOpen) return;

            news = [.. NewsEntry.Read(text).Take(MostNews)];
            foreach (var entry in news) StartRoutine(downLoadTex(entry.ImageUrl));
            // When the news tab was opened before the answer came, its list was still empty and is
            // filled now.
            if (curTab == NewsTab) OpenNews();
        });
    }

    private void OpenNews()
    {
        for (var i = 0; i < news.Count; i++)
        {
            var key = NewsKey + (i + 1).ToString();
            if (!actListBtnDic.ContainsKey(key)) AddButton(key, listBtn.Node.Copy().Get<ListBtn>()!, newsListBtnPaneGO, i, news[i].Title, "");
        }

        if (news.Count > 0) listBtnClick(NewsKey + "1");
    }

    private static void ShowNews(Node pane, NewsEntry entry) => pane.Get<NewsPane>()!.setInfo(entry.NoticeTitle, entry.Content, entry.ImageUrl);

    private IEnumerator downLoadTex(string imgName)
    {
        if (imgName.Length == 0 || NewsPictures.Has(imgName)) yield break;

        yield return NewsPictures.GetNews(imgName);
        // The download takes time, so the pane is redrawn only if it is visible and still shows
        // the entry with this picture.
        if (panes.TryGetValue(NewsTab, out var pane) && pane.Active && news.Find(entry => entry.ImageUrl == imgName) is { } entry && pane.Get<NewsPane>()!.imgName == imgName)
            ShowNews(pane, entry);
    }
}
